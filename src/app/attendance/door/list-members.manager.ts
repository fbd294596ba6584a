import { DestroyRef, DOCUMENT, inject, Injectable } from '@angular/core';
import { type Observable, type Subscription, tap } from 'rxjs';
import { Storages } from '@app/core/constants/storage-keys';
import { quietly, tellsItself } from '@app/core/data/failures';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { speak } from '@app/core/heard/spoken';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { TranslateService } from '@app/core/translate/translate.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { NotificationsUtility, type Toast, type ToastOptions } from '@app/core/utilities/notifications.utility';
import {
  type AttendanceCard,
  type AttendanceChange,
  type AttendanceTrackingEntry,
  type AttendeeRow,
  type QuickAttendanceVm,
  ScheduleService,
} from '@app/events';
import { askToConfirm } from '@app/shared/dialogs/loaded-dialogs';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { canPrint } from '@app/shared/print/can-print';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { tellRefusal } from '@app/shared/requests/tell-refusal';
import { checkInFormUrl, formPersonOf } from '../check-in-form/check-in-form-address';
import { PendingForms, ScheduleActions } from '../check-in-form/pending-forms';
import { attendeeKey } from '../records/attendee-key';
import { AttendeeList, CheckInTab } from './attendee-list';
import { type Change, DoorPresence, type RowChange } from './door-presence';
import { defaultFilter, type QuickAttendanceFilter, repairedFilter } from './quick-attendance-filter';

type Cards = JsonActionResult<AttendanceCard[] | null>;

/** The options of a message that stays. It shows at the top: at the bottom, its "×" would cover a button of the last row. */
const STAYS: ToastOptions = { timeOut: 0, extendedTimeOut: 0, closeButton: true, positionClass: 'toast-top-full-width' };

/** When a search finds people only in the other tab, no more than this number of their names is shown. */
const MOST_NAMES = 3;

const namesOf = (rows: AttendeeRow[]) => rows.map(({ FullName }) => FullName).join(', ');

/** True when two lists hold the same rows in the same order, so that nothing needs to be redrawn. */
const holdSame = (one: AttendeeRow[], other: AttendeeRow[]) =>
  one.length === other.length && one.every((row, index) => row === other[index]);

/** Manages the list at the check-in desk. A change shows at once, and is undone when the service doesn't accept it. */
@Injectable()
export class ListMembersManager {
  readonly model = {
    quickAttendancVm: undefined as QuickAttendanceVm | undefined,
    list: new AttendeeList(),
    selectedTab: CheckInTab.absent,
    /** On a slow line, the tabs can be pressed before the list is there. */
    isTabChosen: false,
    listMembersFilter: defaultFilter(),
    searchByName: '',
    isScanReaderOn: false,
    displayedMembers: [] as AttendeeRow[],
    /** The names of people whom the search finds only in the other tab. */
    foundThere: '',
    attendedMembersTotalCount: 0,
    absentMembersTotalCount: 0,
  };
  private readonly screen = inject(DestroyRef);
  readonly requests = new ScreenRequests(this.screen);
  readonly presence = new DoorPresence(this.model);
  scheduleId = 0;
  /** The form that was asked for when a new person was begun. If it is switched off since, they are still checked in only by it. */
  newcomerFormId?: string | null;
  printChildTags?: (cards: AttendanceCard[]) => void;

  private readonly localStorage = inject(LocalStorageWrapper);
  private readonly dateUtility = inject(DateUtility);
  private readonly service = inject(ScheduleService);
  private readonly page = inject(DOCUMENT);
  private readonly texts = inject(TranslateService);
  private readonly modals = inject(PnModalService);
  private readonly notifications = inject(NotificationsUtility);
  private readonly pendingForms = inject(PendingForms);
  /** Changes that got no answer, until the message about them is closed or they turn out to have been made. */
  private readonly lost = new Map<string, Change>();
  private lostToast?: Toast;
  /** The day on which the person confirmed working on the list of another day; they aren't asked again on that day. */
  private meantOn = '';
  private reading?: Subscription;
  private afterReading?: () => void;

  /** Loads the list, also to catch up with other devices. The tab, the filter, the search text and the rows' places stay. */
  getQuickAttendanceMembers(then = this.afterReading): void {
    this.afterReading = then;
    this.reading?.unsubscribe();
    this.presence.learntMeanwhile.clear();
    this.reading = this.requests.load(
      this.service.listQuickAttendanceMembers(this.scheduleId, false),
      (answer) => {
        this.afterReading = undefined;
        this.show(answer);
        then?.();
      },
      () => (this.afterReading = undefined),
    );
  }

  /**
   * The event may ask for another form than when the list was loaded, or for none any more. The rows stay as they are: whoever was
   * turned away is often pressed again, and must not have made room for the next person.
   */
  learnForm(): void {
    this.requests.ask(this.service.listQuickAttendanceMembers(this.scheduleId, false).pipe(quietly()), (answer) => {
      const { quickAttendancVm: shown } = this.model;
      if (answer && shown) shown.CheckInFormId = answer.CheckInFormId;
    });
  }

  /**
   * People aim before the finger comes down. So what another device does, and the answer to an own check-in, move no rows until
   * the next tap, search or tab on this device.
   */
  searchInMembers(isOwn = true): void {
    const { model } = this;
    // In reader mode, a number in the box is a member's code and not a search text.
    const text = model.isScanReaderOn && !isNaN(Number(model.searchByName)) ? '' : model.searchByName.trim();
    const { rows, attended, absent } = model.list.view(model.selectedTab, model.listMembersFilter, text);
    const isMissed = text && !rows.length && model.selectedTab !== CheckInTab.all;
    const others = isMissed ? model.list.view(CheckInTab.all, model.listMembersFilter, text).rows : [];
    model.foundThere = namesOf(others.slice(0, MOST_NAMES));
    // Once the last one found is there, the list says so.
    const shown = isOwn || (text && !rows.length) ? rows : [...new Set([...model.displayedMembers, ...rows])];
    if (!holdSame(shown, model.displayedMembers)) model.displayedMembers = shown;
    model.attendedMembersTotalCount = attended;
    model.absentMembersTotalCount = absent;
  }

  setFilter(filter: QuickAttendanceFilter): void {
    this.model.listMembersFilter = filter;
    this.localStorage.set(Storages.quickAttendanceFilter, filter, true);
    this.searchInMembers();
  }

  /** False while leaving would lose changes: those that got no answer and, when the whole program ends, those on their way. */
  isStored(endsProgram: boolean): boolean {
    return !this.lost.size && !(endsProgram && this.presence.isBusy());
  }

  /** Asks before somebody works on the list of another day, since last Sunday's list looks like today's. */
  onItsDay(goOn: () => void): void {
    const { texts, model } = this;
    const { ScheduleName: name, ScheduleDateString: date, ...vm } = model.quickAttendancVm!;
    const dayOf = (moment: Date | string) => this.dateUtility.getDateMomentFormat(moment) ?? '';
    const today = dayOf(new Date());
    const isItsDay = dayOf(vm.ScheduleStartTimeString) <= today && today <= dayOf(vm.ScheduleEndTimeString);
    if (isItsDay || today === this.meantOn) return goOn();
    const question = { msg: texts.instantHtml('quickAttendancePage.otherDay', { name, date }), actionClass: 'btn-primary' };
    askToConfirm({ ...question, actionKey: 'events.attendance' }, (isMeant) => {
      if (!isMeant) return;
      this.meantOn = today;
      goOn();
    });
  }

  checkIn(wanted: RowChange[], accepted?: () => void, lost?: () => void): void {
    this.onItsDay(() => this.sendCheckIn(wanted, accepted, lost));
  }

  private sendCheckIn(wanted: RowChange[], accepted?: () => void, lost?: () => void): void {
    let changes = this.changesOf(wanted, 'in');
    if (this.model.quickAttendancVm?.CheckInFormId) {
      this.openCheckInForm(changes.filter(({ isOn }) => isOn).map(({ row }) => row));
      changes = changes.filter(({ isOn }) => !isOn);
    }
    if (!changes.length) return;
    const items = changes.map(({ row, isOn }) => ({ ...this.idsOf(row), IsCheckIn: isOn, FormUserEntryDto: null }));
    const request = this.service.addOrRemoveAttendance(items);
    this.send(changes, request, (answer) => this.addOrDeleteAttendanceCallback(answer, items, accepted), lost);
  }

  /**
   * Prints the name tags of people who are checked in already. Their codes come only with the answer to a check-in, so they are
   * checked in once more, which changes nothing else.
   */
  printTagsOf(added: AttendeeRow[]): void {
    if (!added.length || !canPrint || !this.model.quickAttendancVm?.IsNameTagEnabled) return;
    const items = added.map((row) => ({ ...this.idsOf(row), IsCheckIn: true, FormUserEntryDto: null }));
    // Nothing in the list shows that the tags are missing, so a message names the people.
    const failed = (failure: unknown) => {
      tellsItself(failure);
      const label = `${namesOf(added)} (${this.texts.instant('schedulePage.childNameTag')})`;
      this.tellFailure(label, () => this.printTagsOf(added));
    };
    const request = this.service.addOrRemoveAttendance(items).pipe(tellRefusal(), tap({ error: failed }));
    this.requests.save(request, (answer) => this.addOrDeleteAttendanceCallback(answer, items), { alongside: true });
  }

  checkOut(wanted: RowChange[]): void {
    const changes = this.changesOf(wanted, 'out');
    if (!changes.length) return;
    const request = this.service.checkOut(changes.map(({ row, isOn }) => ({ ...this.idsOf(row), IsCheckOut: isOn })));
    this.send(changes, request, () => changes.forEach(({ row, isOn }) => isOn && this.tell('quickAttendancePage.checkOut', row)));
  }

  /** Shows check-ins that the service has accepted, and prints their name tags. */
  addOrDeleteAttendanceCallback({ ResultData }: Cards, items: readonly AttendanceChange[], accepted?: () => void): void {
    const { list, quickAttendancVm: vm } = this.model;
    const cards = ResultData ?? [];
    for (const item of items) {
      const row = list.find(item);
      if (!row || !vm) continue;
      const date = cards.find(({ MemberId }) => MemberId > 0 && MemberId === row.MemberId)?.CheckinDate;
      this.presence.learn({ row, type: 'in', isOn: item.IsCheckIn, date });
      const isRunning =
        Date.parse(this.now) >= Date.parse(vm.ScheduleStartTimeString) &&
        Date.parse(this.now) <= Date.parse(vm.ScheduleEndTimeString);
      if (item.IsCheckIn) this.tell('quickAttendancePage.checkedIn', row);
      if (item.IsCheckIn) list.setLastAttendance(row, isRunning ? this.now : vm.ScheduleStartTimeString);
    }
    this.searchInMembers(false);
    const tags = cards.filter(({ CheckinCode }) => CheckinCode);
    if (vm?.IsNameTagEnabled && tags.length && canPrint) this.printChildTags?.(tags);
    accepted?.();
  }

  /**
   * Shows a change that was made on another device. Returns false when its person isn't on this list: a guest, or somebody who
   * was added on the other device.
   */
  applyLiveEntry({ memberId, type, isCheckIn: isOn, date }: AttendanceTrackingEntry): boolean {
    const row = memberId > 0 ? this.model.list.find({ MemberId: memberId }) : undefined;
    if (!row) return false;
    this.presence.learn({ row, type, isOn, date }, true);
    this.searchInMembers(false);
    this.forgetLost();
    return true;
  }

  /** The rows are looked up again, since the list may have been loaded since the people were chosen. */
  private changesOf(wanted: RowChange[], type: Change['type']): Change[] {
    const current = wanted.map(({ row, isOn }) => ({ row: this.model.list.find(row) ?? row, type, isOn }));
    return current.filter((change) => this.presence.isOpen(change));
  }

  private show(answer: QuickAttendanceVm | null): void {
    const { model } = this;
    if (!answer && model.quickAttendancVm) return;
    const vm = answer ?? ({ Model: [], ScheduleGroups: [] } as unknown as QuickAttendanceVm);
    if (!model.quickAttendancVm) this.start(vm);
    this.presence.correct(vm.Model ?? []);
    model.quickAttendancVm = vm;
    model.list = new AttendeeList(vm.Model ?? []);
    model.displayedMembers = model.displayedMembers.flatMap((row) => model.list.find(row) ?? []);
    this.searchInMembers(false);
    // When the answer to a check-in got lost, so did the codes for the name tags, which are still to be printed.
    this.printTagsOf(this.forgetLost().flatMap(({ row, type, isOn }) => (type === 'in' && isOn ? row : [])));
  }

  private start(vm: QuickAttendanceVm): void {
    this.page.title = vm.ScheduleName;
    if (vm.IsCheckoutEnabled && !this.model.isTabChosen) this.model.selectedTab = CheckInTab.all;
    const stored = this.localStorage.get<Partial<QuickAttendanceFilter>>(Storages.quickAttendanceFilter, true);
    const groupIds = (vm.ScheduleGroups ?? []).map(({ Key }) => Number(Key));
    if (stored) this.setFilter(repairedFilter(stored, groupIds));
  }

  private send(changes: Change[], request: Observable<Cards>, accepted: (answer: Cards) => void, lost?: () => void): void {
    for (const change of changes) this.presence.wish(change);
    this.searchInMembers();
    const saved = (answer: Cards) => {
      for (const change of changes) this.presence.grant(change);
      this.forgetLost(changes);
      accepted(answer);
    };
    const notSaved = () => {
      for (const change of changes) this.presence.drop(change);
      this.forgetLost();
      // After a lost answer no rows move: a notice names the person. A refusal names nobody, so they go back to their place.
      const isLost = this.lost.has(attendeeKey(changes[0].row));
      this.searchInMembers(!isLost);
      if (!isLost) this.learnForm();
    };
    const failed = (failure: unknown) => {
      tellsItself(failure);
      for (const change of changes) this.lost.set(attendeeKey(change.row), change);
      this.tellLost();
      lost?.();
    };
    this.requests.save(request.pipe(tellRefusal(), tap({ error: failed })), saved, { alongside: true, notSaved });
  }

  /** Forgets lost changes, by default those that turn out to have been made, and returns them. */
  private forgetLost(changes = [...this.lost.values()].filter((change) => this.presence.isMade(change))): Change[] {
    if (changes.filter(({ row }) => this.lost.delete(attendeeKey(row))).length) this.tellLost();
    return changes;
  }

  /**
   * Shows one message with the names of all whose change got no answer. On a slow line it comes long after the tap, when other
   * people stand at the desk, so the names are needed.
   */
  private tellLost(): void {
    const { lost, lostToast } = this;
    this.lostToast = undefined;
    if (lostToast) this.notifications.clearNotification(lostToast);
    if (!lost.size) return;
    const toast = this.tellFailure(namesOf([...lost.values()].map(({ row }) => row)), () => this.sendLost());
    this.lostToast = toast;
    toast?.onHidden.subscribe(() => toast === this.lostToast && lost.clear());
  }

  /** Whoever has left the list meanwhile is sent alone: the service may refuse them, and with them all of their request. */
  private sendLost(): void {
    const changes = [...this.lost.values()];
    this.lost.clear();
    this.lostToast = undefined;
    const listed = changes.filter(({ row }) => this.model.list.find(row));
    const others = changes.filter((change) => !listed.includes(change));
    for (const group of [listed, ...others.map((change) => [change])]) {
      this.sendCheckIn(group.filter(({ type }) => type === 'in'));
      this.checkOut(group.filter(({ type }) => type === 'out'));
    }
  }

  private tellFailure(label: string, tryAgain: () => void): Toast | undefined {
    const text = this.texts.instant('common.labelled', { label, value: this.texts.instant('common.requestFailed') });
    // Once the page is left, "Try Again" isn't offered: there is no list, and somebody else may be signed in.
    if (this.screen.destroyed) return this.notifications.showMessage(text, 'error', STAYS);
    const onclick = () => {
      this.notifications.clearNotification(toast);
      tryAgain();
    };
    const options = { ...STAYS, actionLabel: this.texts.instant('common.tryAgain'), onclick };
    const toast = this.notifications.showMessage(text, 'error', options);
    this.screen.onDestroy(() => this.notifications.clearNotification(toast));
    return toast;
  }

  /** Speaks the outcome for people with a screen reader: the focus is in the search box again, which doesn't say it. */
  private tell(key: string, { FullName }: AttendeeRow): void {
    speak(this.texts.instant('common.labelled', { label: this.texts.instant(key), value: FullName }));
  }

  private openCheckInForm(rows: AttendeeRow[]): void {
    if (!rows.length) return;
    const isMultiplePeopleCheckIn = rows.length > 1;
    const payload = rows.map((row) => ({ ...row, CheckinDate: this.now, FormUserEntryDto: null }));
    if (isMultiplePeopleCheckIn) this.pendingForms.dispatch(ScheduleActions.addMembers({ payload }));
    this.modals.openModal(
      checkInFormUrl({
        ...formPersonOf(rows[0]),
        formId: this.model.quickAttendancVm!.CheckInFormId!,
        scheduleId: this.scheduleId,
        attendanceComingDate: this.now,
        isParticipantsAttendance: true,
        isMultiplePeopleCheckIn,
      }),
    );
  }

  private idsOf({ MemberId, SubmissionId }: AttendeeRow) {
    return { MemberId, SubmissionId, ScheduleId: this.scheduleId };
  }

  private get now(): string {
    return this.dateUtility.getDateTimeMomentFormat(new Date())!;
  }
}
