import { afterRenderEffect, ChangeDetectionStrategy, Component, ElementRef, Input, viewChild } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { TimePickerComponent } from '@app/shared/controls/date-and-time/time-picker.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import type { Schedule } from './schedule';

/** The day and hour of a message that goes later. Its switch shows where the dialog has no row of buttons. */
@Component({
  selector: 'pn-schedule',
  imports: [DatePickerComponent, FieldLabelComponent, MatSlideToggle, TimePickerComponent, TranslatePipe],
  template: `
    <mat-slide-toggle class="d-lg-none" [checked]="schedule.isOn" [disabled]="disabled" (change)="schedule.isOn = $event.checked">
      {{ 'messagePage.newMessageModal.schedule' | translate }}
    </mat-slide-toggle>
    @if (schedule.isOn) {
      <div #fields class="fields">
        <div>
          <lbl for="SendDate" [label]="'common.Date' | translate" [required]="true" />
          <pn-datePicker
            id="SendDate"
            [min]="schedule.earliest"
            [errorKey]="schedule.day ? '' : 'validationsMsg.required'"
            [(pnModel)]="schedule.day"
          />
        </div>
        <div>
          <lbl for="sendTime" [label]="'common.time' | translate" [required]="true" />
          <pn-timePicker
            id="sendTime"
            [interval]="60"
            [min]="schedule.minTime"
            [errorKey]="timeErrorKey"
            [pnModel]="schedule.time"
            (pnModelChange)="chooseTime($event)"
          />
          @if (isRounded) {
            <small role="status">{{ 'communication.onTheHour' | translate }}</small>
          }
        </div>
      </div>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    .fields {
      display: grid;
      grid-template-columns: repeat(2, minmax(0, 1fr));
      gap: var(--space-3);
      scroll-margin: var(--space-4);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ScheduleFieldComponent {
  @Input({ required: true }) schedule!: Schedule;
  @Input() disabled = false;
  protected isRounded = false;
  private readonly fields = viewChild<ElementRef<HTMLElement>>('fields');

  constructor() {
    afterRenderEffect(() => this.fields()?.nativeElement.scrollIntoView({ behavior: 'smooth', block: 'nearest' }));
  }

  protected get timeErrorKey(): string {
    if (!this.schedule.time) return 'validationsMsg.required';
    return this.schedule.isPast ? 'communication.momentHasPassed' : '';
  }

  /** Typed minutes don't count, so the field shows the hour at which the message really goes. */
  protected chooseTime(time: Date | null): void {
    this.isRounded = !!time?.getMinutes();
    this.schedule.time = time && new Date(new Date(time).setMinutes(0, 0, 0));
  }
}
