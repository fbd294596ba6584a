import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { ConfessionWaitingType } from '@app/core/enums/enums';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { TimePickerComponent } from '@app/shared/controls/date-and-time/time-picker.component';
import type { ItemsRequest } from '@app/shared/controls/items-control';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DialogActionsComponent } from '@app/shared/dialogs/dialog-actions.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { searchPeople } from '@app/shared/person-box/person-box.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { ConfessionWaitingDto } from '../records/waiting-records';
import { WaitingService } from '../waiting.service';

const { Comming, Reservation } = ConfessionWaitingType;

function emptyEntry() {
  const now = new Date();
  return {
    id: 0,
    memberId: null as number | null,
    memberName: '',
    reservationDate: now as Date | null,
    reservationTime: now as Date | null,
    /** The first attempt to save. A retry after a lost answer must be the same request, or the name would queue twice. */
    comingDate: null as Date | null,
    isSubmitted: false,
  };
}

/** Puts a person, or a typed name, on the waiting list, or moves an appointment. */
@Component({
  imports: [
    ComboBoxComponent,
    DatePickerComponent,
    DialogActionsComponent,
    FieldLabelComponent,
    ModalTemplateComponent,
    NgTemplateOutlet,
    TimePickerComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-waiting.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageWaitingComponent extends BaseComponent implements ModalPage {
  readonly model = {
    entry: emptyEntry(),
    isEditMode: false,
    waitingType: Comming,
    timePickerInterval: 15,
    minReservationDate: new Date(),
  };
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(WaitingService);
  private readonly hub = inject(ModalCommunication);

  constructor() {
    super('ManageWaitingComponent');
  }

  protected get isAppointment(): boolean {
    return this.model.waitingType === Reservation;
  }

  setUrl(url: string): void {
    const isEditMode = url.includes(Actions.Confession.confessionsWaiting.editConfessionWaitingUrl);
    const isAppointment = isEditMode || Number(this.url.getParameterByName('wType', url)) === Reservation;
    Object.assign(this.model, { isEditMode, waitingType: isAppointment ? Reservation : Comming });
    if (isEditMode) this.editConfessionWaiting(this.url.getIdInQueryString(url));
  }

  closeDialog(): void {}

  protected readMembersData({ text, callBack }: ItemsRequest): void {
    this.requests.ask(
      searchPeople(text ?? '', 0),
      (found) => callBack(Array.isArray(found) ? found : []),
      () => callBack([]),
    );
  }

  protected missing(value: unknown): string {
    return this.model.entry.isSubmitted && !value ? 'validationsMsg.required' : '';
  }

  protected saveWaiting(): void {
    this.save(() => this.closeDialog());
  }

  protected saveAndNewWaiting(): void {
    this.save(() => (this.model.entry = emptyEntry()));
  }

  private editConfessionWaiting(id: number): void {
    this.requests.load(this.service.editConfessionWaiting(id), (stored) => {
      if (!stored) return;
      Object.assign(this.model.entry, {
        id: stored.Id,
        memberId: stored.MemberId,
        memberName: stored.MemberName,
        reservationDate: this.dateUtility.parseJsonDate(stored.TimePicker),
        reservationTime: this.dateUtility.parseJsonDate(stored.ReservationTime),
      });
    });
  }

  private isFormValid(): boolean {
    const { memberId, memberName, reservationDate, reservationTime } = this.model.entry;
    return !!(memberId || memberName) && (!this.isAppointment || !!(reservationDate && reservationTime));
  }

  private save(next: () => void): void {
    const { entry, isEditMode, waitingType } = this.model;
    entry.isSubmitted = true;
    if (!this.isFormValid()) return;
    entry.comingDate ??= new Date();
    const written = (moment: Date | null) => this.dateUtility.getDateTimeMomentFormat(moment);
    const sent: ConfessionWaitingDto = {
      Id: entry.id,
      MemberId: entry.memberId ?? 0,
      MemberName: entry.memberName,
      ComingDate: isEditMode ? null : written(entry.comingDate),
      ReservationTime: written(entry.reservationDate),
      TimePicker: written(entry.reservationTime),
      Filter: waitingType,
    };
    this.requests.save(
      isEditMode ? this.service.updateConfessionWaiting(sent) : this.service.createConfessionWaiting(sent),
      () => {
        this.hub.announcerefreshWaitingList();
        next();
      },
    );
  }
}
