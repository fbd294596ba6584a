import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';

/** The frame of a dialog with a few fields: its title, Cancel and Save. Enter in a field saves, too. */
@Component({
  selector: 'pn-record-dialog',
  imports: [MobileActionDirective, ModalTemplateComponent, ScrollToInvalidControlDirective, TranslatePipe],
  template: `<pn-modalTemplate [fullscreen]="fullscreen">
    <ng-container ngProjectAs="[title]">{{ titleKey | translate }}</ng-container>
    <form
      #form
      pnScrollToInvalidControl
      content
      novalidate
      class="d-flex flex-column gap-3"
      (submit)="$event.preventDefault(); save.emit()"
    >
      <ng-content />
      <button type="submit" hidden></button>
    </form>
    <ng-container ngProjectAs="[actions]">
      <button type="button" class="btn btn-link" (click)="dismiss.emit()">{{ 'common.cancel' | translate }}</button>
      <button type="button" class="btn btn-primary" mobileAction="save" [disabled]="isBusy" (click)="form.requestSubmit()">
        {{ actionKey | translate }}
      </button>
    </ng-container>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RecordDialogComponent {
  @Input({ required: true }) titleKey = '';
  @Input() actionKey = 'common.save';
  @Input() isBusy = false;
  @Input() fullscreen = false;
  @Output() readonly save = new EventEmitter<void>();
  @Output() readonly dismiss = new EventEmitter<void>();
}
