import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import type { Schedule } from './schedule';

/** The buttons of a message dialog. Send is no submit button: Enter in a field must not send what can't be taken back. */
@Component({
  selector: 'pn-send-actions',
  imports: [DisableButtonFormSubmitDirective, IconComponent, MobileActionDirective, TranslatePipe],
  template: `
    <button type="button" class="btn btn-link" (click)="cancel.emit()">{{ 'common.cancel' | translate }}</button>
    @if (schedule) {
      <button
        type="button"
        class="btn {{ schedule.isOn ? 'btn-primary' : 'btn-outline-primary' }}"
        [title]="'communication.sendLater' | translate"
        [attr.aria-label]="'communication.sendLater' | translate"
        [attr.aria-pressed]="schedule.isOn"
        (click)="schedule.isOn = !schedule.isOn"
        [disabled]="isScheduleDisabled"
      >
        <pn-icon [icon]="schedule.isOn ? 'calendar-check' : 'calendar-plus'" />
      </button>
    }
    <button
      type="button"
      class="btn btn-primary"
      mobileAction
      pnDisableButtonFormSubmit
      withLoading
      [disabled]="isSendDisabled"
      (click)="send.emit()"
    >
      {{ (schedule?.isOn ? 'messagePage.newMessageModal.schedule' : 'common.send') | translate }}
    </button>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SendActionsComponent {
  /** None where the message can't go later. */
  @Input({ required: true }) schedule!: Schedule | null;
  @Input() isScheduleDisabled = false;
  @Input() isSendDisabled = false;
  @Output() readonly send = new EventEmitter<void>();
  @Output() readonly cancel = new EventEmitter<void>();
}
