import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  EventEmitter,
  inject,
  Injector,
  Input,
  OnDestroy,
  OnInit,
  Output,
  ViewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { BookingActions, type BookingRequest, checkInFormUrl, PendingForms } from '@app/attendance';
import { Storages } from '@app/core/constants/storage-keys';
import { BookingMemberStatus } from '@app/core/enums/enums';
import { pressCount } from '@app/core/layers/press-count';
import { Globals } from '@app/core/state/globals';
import { LocalStoreManager } from '@app/core/storage/local-store-manager';
import { ProfilingService } from '@app/core/tenant/profiling.service';
import { roundMoney } from '@app/core/utilities/money';
import { nextRender } from '@app/core/utilities/next-render';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { DecimalFieldDirective } from '@app/shared/directives/decimal-field.directive';
import { TypeOverDirective } from '@app/shared/directives/type-over.directive';
import { UnsavedChanges } from '@app/shared/guards/unsaved-changes';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { EventCommonService } from '../../event-common.service';
import type { BookingMemberVm, BookingPageInit, EventInstanceDetailsVm } from '../booking-records';
import { ScrollIntoViewDirective } from '../scroll-into-view.directive';
import { TicketTextPipe } from '../ticket-text.pipe';
import { BookingAddPeopleComponent } from './booking-add-people.component';
import { getBookingDto, priceOf, ticketProblem, WHY_NOT, willCost } from './reservation';

/** Long enough for a visitor to ask a friend for a number. Later, somebody else may hold a church's tablet. */
const KEPT_FOR = 10 * 60_000;

/** What a phone would forget that drops the page in the background. The answers to the event's form aren't kept. */
interface BegunBooking {
  owner: string;
  keptAt: number;
  rows: BookingMemberVm[];
  donationAmount: number | null;
}

/** A new booking: who comes, with which ticket and which answers. The page sends it. */
@Component({
  selector: 'pn-booking-event',
  imports: [
    BookingAddPeopleComponent,
    FormsModule,
    IconComponent,
    MatMenuModule,
    DecimalFieldDirective,
    ScrollIntoViewDirective,
    TicketTextPipe,
    TranslatePipe,
    TypeOverDirective,
  ],
  providers: [PnCurrencyPipe],
  templateUrl: './booking-event.component.html',
  styleUrl: '../_booking-cards.scss',
  host: {
    // The mark of forms: neither an update nor the connection's return takes the page away then.
    '[class.ng-dirty]': 'changes.exist',
    '(document:visibilitychange)': 'keepWhileHidden()',
    // Comes when somebody leaves the page, also in the background, and never when a phone drops it. Back may show the page again.
    '(window:pagehide)': 'isLeft = true; keepWhileHidden()',
    '(window:pageshow)': 'isLeft = false',
  },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BookingEventComponent implements OnInit, OnDestroy {
  @Input({ required: true }) eventVm!: EventInstanceDetailsVm;
  /** The user books as a member or as a guest. */
  @Input() memberAccess = false;
  /** Above 0, staff book for this person and search for no other. */
  @Input() memberId = 0;
  @Input() openAddGuest = false;
  @Input() isBookingInProgress = false;
  @Input() refusal = '';
  /** With the price that the form has shown. */
  @Output() readonly confirm = new EventEmitter<{ request: BookingRequest; price: number }>();
  @Output() readonly dropped = new EventEmitter<void>();

  protected bookingVm?: BookingPageInit;
  protected readonly pressCount = pressCount;
  protected readonly whyNot = WHY_NOT;
  protected readonly model = {
    rows: [] as BookingMemberVm[],
    /** For whom the booking was begun, if they can't take part. */
    refused: undefined as BookingMemberVm | undefined,
    donationAmount: null as number | null,
    /** Who was on the reservation when it was refused; what somebody lacks who came later isn't complained of yet. */
    refusedIds: [] as number[],
  };
  @ViewChild('donation') private readonly donationBox?: ElementRef<HTMLInputElement>;
  private readonly forms = inject(PendingForms);
  readonly changes = new UnsavedChanges(() => [
    this.model.rows,
    this.model.donationAmount,
    !!this.forms.state.bookingForms.bookingWzFormDto?.MembersEntries.some(({ FormUserEntry }) => FormUserEntry),
  ]);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly allowsOnlyFree = inject(ProfilingService).canBookWithOnlyFreeTickets;
  private readonly globals = inject(Globals);
  private readonly modals = inject(PnModalService);
  private readonly service = inject(EventCommonService);
  private readonly storage = inject(LocalStoreManager).sessionStorage;
  /** It may be stored, even if no answer came. */
  private isSent = false;
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  /** Somebody has left the page, and the next person must not find the guests. */
  protected isLeft = false;

  /** With the answers that the people have given so far. */
  protected get request(): BookingRequest {
    return getBookingDto(this.eventVm.ScheduleId, this.model.rows, this.forms.state.bookingForms.bookingWzFormDto);
  }

  protected get withoutForm(): number[] {
    const entries = this.eventVm.ScrambledFormId ? this.request.MembersEntries : [];
    return entries.filter((entry) => !entry.FormUserEntry).map((entry) => entry.MemberId);
  }

  protected get problem() {
    return ticketProblem(this.model.rows, this.bookingVm!.Tickets ?? [], this.allowsOnlyFree);
  }

  protected get takesDonation(): boolean {
    return this.paysOnline && this.bookingVm!.EventDonation.IsAllowed;
  }

  /** Nothing would be given instead of what stands there. */
  protected get isDonationUnreadable(): boolean {
    return this.model.donationAmount === null && !!this.donationBox?.nativeElement.value.trim();
  }

  protected get bookingTxtKey(): string {
    const costs = willCost(this.model.rows, this.bookingVm!.Tickets ?? [], this.allowsOnlyFree) || this.donation > 0;
    return this.paysOnline && costs ? 'eventBookingPage.proceedToPayment' : 'eventBookingPage.confirmBooking';
  }

  private get paysOnline(): boolean {
    return this.memberAccess && !!this.bookingVm!.GivingAccountType;
  }

  /** Of what and whose booking it is, and of which day: a phone keeps its tabs for months. */
  private get owner(): string {
    const day = new Date().toDateString();
    return `${this.eventVm.ScheduleId}-${this.globals.currentUserSettingsVm?.CurrentMembeId ?? ''}-${day}`;
  }

  private get donation(): number {
    return Math.max(roundMoney(this.model.donationAmount), 0);
  }

  ngOnInit(): void {
    const request = this.service.initializeBookingPage(this.eventVm.ScheduleId, undefined, this.memberId);
    const giveUp = () => this.dropped.emit();
    this.requests.ask(request, (page) => (page ? this.start(page) : giveUp()), giveUp);
  }

  ngOnDestroy(): void {
    this.forms.dispatch(BookingActions.removeBookingWithForm());
  }

  /** Phones drop a page while somebody looks up a friend's number in another app, and load it anew without a question. */
  protected keepWhileHidden(): void {
    // What was kept waits for the answer, too.
    if (!this.bookingVm) return;
    const { rows, donationAmount } = this.model;
    const begun: BegunBooking = { owner: this.owner, keptAt: Date.now(), rows, donationAmount };
    if (document.hidden && !this.isLeft && this.memberAccess && this.changes.exist && (!this.isSent || this.refusal))
      this.storage.set(Storages.begunBooking, begun);
    else this.storage.remove(Storages.begunBooking);
  }

  protected setRows(rows: BookingMemberVm[]): void {
    const [only, ...others] = this.bookingVm!.Tickets ?? [];
    if (only && !others.length) rows.forEach((row) => (row.SelectedTicket = only));
    this.model.rows = [...rows];
    // What was refused isn't stored.
    if (this.refusal) this.isSent = false;
    // It may have been about somebody who has left.
    this.refusal = '';
    this.model.refusedIds = this.model.refusedIds.filter((id) => rows.some((row) => row.MemberId === id));
    // The answers of somebody who left go with them: the next guest may get the same id.
    if (this.forms.state.bookingForms.bookingWzFormDto) this.shareWithForms();
  }

  /** The dialog of the first guest opened over the top of the event; what comes next stands in the summary. */
  protected async addPeople(rows: BookingMemberVm[]): Promise<void> {
    this.setRows(rows);
    await nextRender(this.injector);
    this.host.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
  }

  protected remove(row: BookingMemberVm): void {
    this.setRows(this.model.rows.filter((one) => one !== row));
  }

  /** With `walksOn` the form goes on to each further person who has not filled it. */
  protected openForm(memberId: number, walksOn = false): void {
    const { ScrambledFormId: formId, ScheduleId: scheduleId } = this.eventVm;
    this.shareWithForms();
    this.modals.openModal(
      checkInFormUrl({ formId, scheduleId, memberId, isBookingForm: true, isMultiplePeopleCheckIn: walksOn }),
    );
  }

  protected async confirmBooking(): Promise<void> {
    const { rows } = this.model;
    if (this.isDonationUnreadable) return this.donationBox!.nativeElement.focus();
    if (!this.problem) {
      this.isSent = true;
      return this.confirm.emit({ request: { ...this.request, DonationAmount: this.donation }, price: priceOf(rows) });
    }
    this.model.refusedIds = rows.map((row) => row.MemberId);
    // On a phone, their card may be out of sight.
    await nextRender(this.injector);
    const alert = this.host.querySelector('[role=alert]');
    alert?.scrollIntoView({ behavior: 'smooth', block: 'center' });
    alert?.closest('.person')?.querySelector<HTMLElement>('[aria-haspopup]')?.focus({ preventScroll: true });
  }

  private shareWithForms(): void {
    this.forms.dispatch(BookingActions.addBookingWithForm({ payload: this.request }));
  }

  private start(page: BookingPageInit): void {
    const firstId = this.memberAccess ? this.globals.currentUserSettingsVm?.CurrentMembeId : this.memberId;
    // Staff get whom an empty search finds; they choose a family first.
    this.bookingVm = firstId ? page : { ...page, BookingMembers: [] };
    this.model.donationAmount = (this.takesDonation && page.EventDonation.SuggestedAmount) || null;
    const first = page.BookingMembers?.find((one) => one.MemberId === firstId);
    const isAllowed = first?.BookingMemberStatus === BookingMemberStatus.Allowed;
    this.model.refused = isAllowed ? undefined : first;
    this.setRows(first && isAllowed ? [first] : []);
    this.changes.saved();
    this.resume(page);
  }

  /** People and tickets are those of now: somebody may have been booked meanwhile, and a ticket may cost more. */
  private resume({ BookingMembers, Tickets }: BookingPageInit): void {
    const begun = this.storage.get<BegunBooking>(Storages.begunBooking);
    this.storage.remove(Storages.begunBooking);
    if (!this.memberAccess || begun?.owner !== this.owner) return;
    if (!this.globals.currentUserSettingsVm?.CurrentMembeId && Date.now() - begun.keptAt > KEPT_FOR) return;
    const allowed = BookingMembers?.filter((one) => one.BookingMemberStatus === BookingMemberStatus.Allowed) ?? [];
    const rows = begun.rows.flatMap((row) => {
      const person = row.guestInfo ? row : allowed.find(({ MemberId }) => MemberId === row.MemberId);
      // The same record as among the candidates, so that "Add People" shows who is chosen.
      return person ? [Object.assign(person, { SelectedTicket: Tickets?.find(({ Id }) => Id === row.SelectedTicket?.Id) })] : [];
    });
    this.setRows(rows);
    this.model.donationAmount = begun.donationAmount;
    if (rows.length) this.openAddGuest = false;
  }
}
