import { OverlayModule } from '@angular/cdk/overlay';
import { ChangeDetectionStrategy, Component, inject, Input, OnChanges } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { AttendeeType, EventPrivacy } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import type { EventPageVm } from '../../records/event-edit-vm';
import type { ManageScheduleModel } from '../manage-schedule-model';
import { EventNameTagsComponent } from './event-name-tags.component';
import { FormSelectComponent } from './form-select.component';

/** Who attends the event, who sees it, and how they check in. */
@Component({
  selector: 'pn-manage-event-attendance',
  imports: [
    EventNameTagsComponent,
    FormSelectComponent,
    FormsModule,
    IconComponent,
    MatSlideToggle,
    MultiSelectComponent,
    OverlayModule,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-event-attendance.component.html',
  styleUrl: './section.scss',
  styles: `
    .help {
      max-width: 15rem;
      box-shadow: var(--shadow-2);
      text-align: center;

      pn-icon {
        box-sizing: content-box;
        padding: var(--space-3);
        border-radius: var(--corner-full);
        background: var(--surface-soft);
        font-size: var(--space-5);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageEventAttendanceComponent implements OnChanges {
  @Input({ required: true }) model!: ManageScheduleModel;
  @Input() eventPageVm?: EventPageVm;

  private readonly translate = inject(TranslateService);
  protected readonly AttendeeType = AttendeeType;
  protected readonly privacyList = this.translate.privacyEvents.map(({ value, text }) => ({ Key: value, Value: text }));
  protected attendanceTypes = this.translate.attendanceTypes;
  protected isHelpOpen = false;

  get isCheckInOptionsVisible(): boolean {
    return this.model.eventVm.AttendeeType !== AttendeeType.NoAttendee;
  }

  /** Members can't check in to an event that they don't see. */
  get isAllowedSelfCheckInVisible(): boolean {
    return this.isCheckInOptionsVisible && this.model.eventVm.Privacy !== EventPrivacy.Users;
  }

  ngOnChanges(): void {
    this.fillAttendeeTypeList();
  }

  /** Registration is open to everybody or to groups; the other kinds of attendees don't register. */
  fillAttendeeTypeList(): void {
    const { eventVm } = this.model;
    const fits = (type: AttendeeType) => !eventVm.IsBookingEnabled || type === AttendeeType.All || type === AttendeeType.Groups;
    const hasGroups = !this.eventPageVm || !!this.eventPageVm.GroupsList?.length;
    this.attendanceTypes = this.translate.attendanceTypes.filter(
      ({ Key }) => fits(Key) && (hasGroups || Key !== AttendeeType.Groups),
    );
    if (!eventVm.AttendeeType || !fits(eventVm.AttendeeType)) eventVm.AttendeeType = AttendeeType.All;
    // A group leader may copy an event that is for others' groups, too.
    const offered = this.eventPageVm?.GroupsList;
    if (this.model.isNew && offered)
      eventVm.SelectedGroups = eventVm.SelectedGroups.filter((id) => offered.some(({ Key }) => Key === id));
  }

  onAttendanceTypeChanged(): void {
    const { eventVm, formListWithSelectValue } = this.model;
    const firstForm = formListWithSelectValue.find(({ Key }) => Key > 0);
    if (firstForm && eventVm.AttendeeType === AttendeeType.FormSubmissions) eventVm.FormId = firstForm.Key;
  }

  onSelfCheckInChanged(): void {
    const { eventVm } = this.model;
    if (!eventVm.IsSelfCheckInEnabled) eventVm.IsQRRequiredForSelfCheckIn = false;
  }
}
