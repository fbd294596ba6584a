import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, ChangeDetectorRef, Component, DestroyRef, ElementRef, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import type { RequestOptions } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { ConfessionWaitingType } from '@app/core/enums/enums';
import { DateUtility } from '@app/core/utilities/date.utility';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { TimePickerComponent } from '@app/shared/controls/date-and-time/time-picker.component';
import type { ItemsRequest } from '@app/shared/controls/items-control';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DialogActionsComponent } from '@app/shared/dialogs/dialog-actions.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { leadToFault } from '@app/shared/forms/first-fault';
import { searchPeople } from '@app/shared/person-box/person-box.component';
import { type EntryForm, EntryRowsComponent } from '@app/shared/requests/entry-rows.component';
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

type Entry = ReturnType<typeof emptyEntry>;

/** Puts a person, or a typed name, on the waiting list, or moves an appointment. */
@Component({
  imports: [
    ComboBoxComponent,
    DatePickerComponent,
    DialogActionsComponent,
    EntryRowsComponent,
    FieldLabelComponent,
    ModalTemplateComponent,
    NgTemplateOutlet,
    TimePickerComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-waiting.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageWaitingComponent implements ModalPage {
  readonly model = {
    entry: emptyEntry(),
    isEditMode: false,
    waitingType: Comming,
    timePickerInterval: 15,
    minReservationDate: new Date(),
  };
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly person = viewChild.required(ComboBoxComponent);
  private readonly url = inject(UrlUtility);
  private readonly dateUtility = inject(DateUtility);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly rows = viewChild.required<EntryRowsComponent<Entry>>(EntryRowsComponent);
  protected readonly next: EntryForm<Entry> = {
    isBegun: () => !!this.person().box.value,
    show: (entry) => {
      // The fields must have been given what was typed last before they can be given something else.
      this.changeDetector.detectChanges();
      this.model.entry = { ...(entry ?? emptyEntry()) };
      this.changeDetector.detectChanges();
      this.leadToPerson();
    },
    showsStoredFor: 5000,
  };
  private readonly service = inject(WaitingService);
  private readonly hub = inject(ModalCommunication);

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

  protected readMembersData({ text, answerWith }: ItemsRequest): void {
    answerWith(searchPeople(text ?? '', 0));
  }

  protected missing(value: unknown): string {
    return this.model.entry.isSubmitted && !value ? 'validationsMsg.required' : '';
  }

  protected cancel(): void {
    this.rows()
      .mayLeave()
      .subscribe((leaves) => leaves && this.closeDialog());
  }

  /** The dialog stays while somebody isn't on the list yet. */
  protected saveWaiting(closes: boolean): void {
    const { entry, isEditMode } = this.model;
    const rows = this.rows();
    // Whoever wants to close the dialog with it is told what is missing.
    if ((!closes || rows.isUnsaved) && rows.isFormEmptied) return this.leadToPerson();
    entry.isSubmitted = true;
    if (!this.isFormValid()) return leadToFault(this.element);
    const accepted = () => {
      this.hub.announcerefreshWaitingList();
      if (isEditMode || (closes && !rows.isUnsaved && !this.next.isBegun())) this.closeDialog();
    };
    if (isEditMode) this.requests.save(this.requestFor(entry), accepted);
    else rows.add({ name: entry.memberName, entry, send: (options) => this.requestFor(entry, options), accepted });
  }

  private leadToPerson(): void {
    this.element.querySelector<HTMLElement>('#waiting-person')?.focus();
  }

  private editConfessionWaiting(id: number): void {
    this.requests.loadRecord(this.service.editConfessionWaiting(id), (stored) => {
      if (!stored) return this.closeDialog();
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

  private requestFor(entry: Entry, options?: RequestOptions): Observable<JsonActionResult> {
    const { isEditMode, waitingType } = this.model;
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
    return isEditMode ? this.service.updateConfessionWaiting(sent) : this.service.createConfessionWaiting(sent, options);
  }
}
