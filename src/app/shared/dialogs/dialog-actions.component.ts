import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';
import { MobileActionDirective } from '../mobile-action/mobile-action.directive';

const SINGLE_LINES = 'input:not([type=checkbox], [type=radio], [type=file])';

/** "Cancel" and the button that does a dialog's work, which Enter in a field presses too; both wait while it runs. */
@Component({
  selector: 'pn-dialog-actions',
  imports: [IconComponent, MobileActionDirective, TranslatePipe],
  template: `<button type="button" class="btn btn-link" [disabled]="isBusy()" (click)="cancelled.emit()">
      {{ 'common.cancel' | translate }}
    </button>
    <button #action type="button" class="btn btn-primary" mobileAction="save" [disabled]="isBusy()" (click)="confirmed.emit()">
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
  readonly isBusy = input(false);
  readonly cancelled = output();
  readonly confirmed = output();
  private readonly action = viewChild.required<ElementRef<HTMLButtonElement>>('action');
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    const destroyed = inject(DestroyRef);
    // Its frame takes it in with the first drawing.
    afterNextRender(() => {
      const dialog = this.host.closest('pn-modalTemplate');
      dialog?.addEventListener('keydown', this.press);
      destroyed.onDestroy(() => dialog?.removeEventListener('keydown', this.press));
    });
  }

  /** A list in which something is highlighted has taken the key for itself. */
  private readonly press = (event: Event): void => {
    const { key, target, defaultPrevented, isComposing } = event as KeyboardEvent;
    if (key !== 'Enter' || defaultPrevented || isComposing || !(target as Element).matches(SINGLE_LINES)) return;
    event.preventDefault();
    // Some fields take over what was typed only when they are left.
    target!.dispatchEvent(new Event('change'));
    this.action().nativeElement.click();
  };
}
