import { ChangeDetectionStrategy, Component, DestroyRef, inject, ViewChild } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import dayjs from 'dayjs';
import { Subscription } from 'rxjs';
import { QueryStrings } from '@app/core/constants/addresses';
import { AttendeeType, FamilySearchType, RoleType } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { SubmissionDetailsModalService } from '@app/forms/screens';
import { MemberListType, type MemberRow, type MembersGridCustomAction, type MembersGridMenuAction } from '@app/people';
import { MembersListComponent } from '@app/people/screens';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PersonBoxComponent, type PersonSearch } from '@app/shared/person-box/person-box.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SearchComponent } from '@app/shared/search/search.component';
import { EventService } from '../records/event.service';
import { BookingRowActions } from './booking-row-actions';
import { EventPaymentsReportComponent } from './event-payments-report.component';
import type { EventParticipantRow, EventParticipantsVm } from './participant-records';

const PAGE_SIZE = 20;
const NOTHING_CHOSEN = {
  ExtraInfo: '',
  OperationType: null,
  Page: -1,
  PageSize: -1,
  SelectAll: false,
  SelectedOrExcludedIds: [],
};

const participant = (row: MemberRow) => row as EventParticipantRow;

/** Who takes part in an event or in one of its occurrences, and what they have paid. */
@Component({
  imports: [
    DatePickerComponent,
    EventPaymentsReportComponent,
    IconComponent,
    MatTabsModule,
    MembersListComponent,
    ModalTemplateComponent,
    PersonBoxComponent,
    SearchComponent,
    TranslatePipe,
  ],
  templateUrl: './event-participants.component.html',
  styleUrl: './participants.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EventParticipantsComponent {
  protected address = { eventId: 0, scheduleId: 0, isForNamed: false, isBooking: false, hasDays: false, isAllowPayment: false };
  protected readonly model = {
    day: null as Date | null,
    searchText: '',
    personToAdd: null as number | null | undefined,
    list: undefined as EventParticipantsVm | undefined,
    usedFilter: null as object | null,
  };
  protected readonly listType = MemberListType.ParticipantMember;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  @ViewChild(MembersListComponent) protected readonly grid?: MembersListComponent;
  @ViewChild(EventPaymentsReportComponent) private readonly payments?: EventPaymentsReportComponent;
  private readonly bookings = inject(BookingRowActions);
  private readonly isGroupLeader = inject(Globals).currentUserSettingsVm?.SecurityRoleType === RoleType.GroupLeader;
  private readonly rights = inject(PermissionService).holders;
  private readonly service = inject(EventService);
  private readonly submissions = inject(SubmissionDetailsModalService);
  private readonly translate = inject(TranslateService);
  private loading?: Subscription;

  private readonly cancelAllTickets: MembersGridMenuAction = {
    actionName: 'cancelBooking',
    cssClass: 'pn-danger',
    // The grid asks right before it draws a row's menu, so the text can hold that row's count.
    isVisible: (row) => {
      const length = participant(row).BookingTicketsCount;
      this.cancelAllTickets.text = this.translate.instant('eventBookingPage.cancelAllBookingTickets', { length });
      return this.mayCancel && !this.isGroupLeader && length > 1;
    },
  };

  protected readonly rowActions: MembersGridMenuAction[] = [
    {
      actionName: 'registrationDetails',
      textKey: 'eventBookingPage.registrationDetails',
      isVisible: () => this.address.isBooking,
    },
    { actionName: 'submission', textKey: 'forms.viewResponse', isVisible: (row) => participant(row).FormResponseId > 0 },
    {
      actionName: 'cancelTicket',
      textKey: 'eventBookingPage.cancelTicket',
      cssClass: 'pn-danger',
      isVisible: () => this.mayCancel,
    },
    this.cancelAllTickets,
  ];

  constructor() {
    this.requests.listen(inject(ModalCommunication).submissionChangedAnnounced$, () => this.reload());
  }

  protected get dayText(): string | null {
    return this.model.day && dayjs(this.model.day).format('YYYY-MM-DD');
  }

  private get mayCancel(): boolean {
    return !!this.model.list?.IsCancelAllowed && this.rights.scheduleDates.cancelBooking;
  }

  setUrl(url: string): void {
    const [eventId, text] = url.split('?');
    const query = new URLSearchParams(text);
    const isSet = (key: string) => query.get(key) === 'true';
    const day = query.get(QueryStrings.scheduleDay);
    this.address = {
      eventId: Number(eventId),
      scheduleId: Number(query.get('sId')),
      isForNamed: Number(query.get('attendeeType')) === AttendeeType.Individuals,
      isBooking: isSet('isBooking'),
      hasDays: isSet(QueryStrings.perSchedules) && !isSet(QueryStrings.isAllowPayment),
      isAllowPayment: isSet(QueryStrings.isAllowPayment),
    };
    this.model.day = day ? dayjs(day).toDate() : null;
  }

  closeDialog(): void {}

  protected readonly searchPeople: PersonSearch = (text) =>
    this.service.listMemberForEventParticipants(this.address.eventId, text);

  protected reload(): void {
    this.grid?.reloadGrid();
  }

  /** From now on the day says which occurrence is meant. */
  protected changeDay(day: Date | null): void {
    this.model.day = day;
    this.address.scheduleId = 0;
    this.grid?.reloadGrid(true);
  }

  protected load(page = 1): void {
    const { model, address } = this;
    const filter = {
      EventId: address.eventId,
      ScheduleId: address.scheduleId,
      ScheduleDate: this.dayText,
      SearchText: model.searchText,
    };
    this.loading?.unsubscribe();
    const request = this.service.listEventParticipants<EventParticipantsVm | null>({
      ...filter,
      Page: page,
      PageSize: PAGE_SIZE,
    });
    this.loading = this.requests.load(request, (list) => {
      if (!list) return;
      model.list = list;
      model.day ??= list.ScheduleDate ? dayjs(list.ScheduleDate).toDate() : null;
      model.usedFilter = { ...NOTHING_CHOSEN, ...filter, CommunicateWith: FamilySearchType.All };
    });
  }

  protected addPerson(box: FormControl<string | null>): void {
    const { model } = this;
    const MemberId = model.personToAdd;
    if (!MemberId) return;
    const request = this.service.addEventParticipant({ EventId: this.address.eventId, MemberId });
    const notSaved = () => {
      if (!box.value) model.personToAdd = MemberId;
    };
    this.requests.save(request, () => this.reload(), { notSaved });
    // The next name may be typed before the answer comes.
    if (this.requests.isSaving) model.personToAdd = null;
  }

  protected removePerson(id: string | number): void {
    const request = this.service.deleteEventParticipant({ EventId: this.address.eventId, MemberId: Number(id) });
    this.requests.save(request, () => this.reload(), { alongside: true });
  }

  protected convertGuest(row: MemberRow): void {
    const { IsGuest, SubmissionId } = participant(row);
    if (!IsGuest || !SubmissionId) return;
    this.requests.ask(this.service.addMemberFromGuestDetailsBySubmissionId(SubmissionId), (Id) => {
      if (!Id) return;
      Object.assign(row, { Id, IsGuest: false });
      this.grid?.detectChanges();
    });
  }

  protected act({ actionName, member }: MembersGridCustomAction): void {
    const row = participant(member);
    if (actionName === 'registrationDetails') this.bookings.open(this.model.list!.ScrambledScheduleId, row.ScrambledBookingId);
    else if (actionName === 'submission')
      this.submissions.openDialog({ responseId: row.FormResponseId, submissionsList: [], isView: true, hideNextAndPrev: true });
    else this.cancel(row, actionName === 'cancelBooking');
  }

  private cancel(
    { Id: MemberId, SubmissionId, ScrambledBookingId, BookingTicketsCount: length }: EventParticipantRow,
    DeleteAllBooking: boolean,
  ): void {
    const question = DeleteAllBooking
      ? this.translate.instantHtml('eventBookingPage.confirmCancelAllBookingTickets', { length })
      : this.translate.instant('eventBookingPage.confirmDeleteTicket');
    const ids = { EventId: this.address.eventId, ScheduleId: this.model.list!.ScheduleId, MemberId, SubmissionId };
    this.bookings.cancel(this.requests, question, ScrambledBookingId, { ...ids, DeleteAllBooking }, () => {
      this.reload();
      this.payments?.reload();
    });
  }
}
