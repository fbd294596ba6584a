/*
 * Renders the two buttons and passes their clicks on as outputs; it neither saves nor closes
 * anything itself. The parent does the work on `confirmed` and holds `isBusy` meanwhile, which
 * disables both buttons and shows the spinner. The host has no box of its own, so the surrounding
 * element lays out the buttons directly.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MainButtonDirective } from '../form-directives/main-button.directive';
import { IconComponent } from '../icon/icon.component';
import { MobileActionDirective } from '../mobile-action/mobile-action.directive';

/** "Cancel" and the button that does a dialog's work; both wait while it runs. */
@Component({
  selector: 'pn-dialog-actions',
  imports: [IconComponent, MainButtonDirective, MobileActionDirective, TranslatePipe],
  template: `<button type="button" class="btn btn-link" [disabled]="isBusy()" (click)="cancelled.emit()">
      {{ 'common.cancel' | translate }}
    </button>
    <button mainButton type="button" class="btn btn-primary" mobileAction="save" [disabled]="isBusy()" (click)="confirmed.emit()">
      {{ actionKey() | translate }}
      @if (isBusy()) {
        <pn-icon icon="spinner" [spin]="true" />
      }
    </button>`,
  host: { style: 'display: contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DialogActionsComponent {
  readonly actionKey = input('common.save');
  /**
   * The parent has to reset it after a failure too, or even "Cancel" stays disabled.
   */
  readonly isBusy = input(false);
  readonly cancelled = output();
  readonly confirmed = output();
}
