import { DestroyRef, DOCUMENT, inject, Injectable } from '@angular/core';
import { type Observable, type Subscription, tap } from 'rxjs';
import { Storages } from '@app/core/constants/storage-keys';
import { tellsItself } from '@app/core/data/failures';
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
import { defaultFilter, type QuickAttendanceFilter, repairedFilter } from './quick-attendance-filter';

/** A wanted change of a row: to be checked in or not, or checked out or not. */
export interface RowChange {
  row: AttendeeRow;
  isOn: boolean;
}

/** Tells whether a row is checked in, or whether it is checked out. */
type Test = (row: AttendeeRow) => boolean;

type RowState = Pick<AttendeeRow, 'IsAttended' | 'CheckinDate' | 'CheckoutDate'>;
type Cards = JsonActionResult<AttendanceCard[] | null>;

/** In milliseconds. A tap so soon after a change from another device was meant for what the row showed before it. */
const UNSEEN_FOR = 800;

/** The options of a message that stays. It shows at the top: at the bottom, its "×" would cover a button of the last row. */
const STAYS: ToastOptions = { timeOut: 0, extendedTimeOut: 0, closeButton: true, positionClass: 'toast-top-full-width' };

/** When a search finds people only in the other tab, no more than this number of their names is shown. */
const MOST_NAMES = 3;

const stateOf = ({ IsAttended, CheckinDate, CheckoutDate }: RowState): RowState => ({ IsAttended, CheckinDate, CheckoutDate });

const namesOf = (rows: AttendeeRow[]) => rows.map(({ FullName }) => FullName).join(', ');

const isThere: Test = (row) => row.IsAttended;
const hasLeft: Test = (row) => !!row.CheckoutDate;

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
  scheduleId = 0;
  printChildTags?: (cards: AttendanceCard[]) => void;

  private readonly localStorage = inject(LocalStorageWrapper);
  private readonly dateUtility = inject(DateUtility);
  private readonly service = inject(ScheduleService);
  private readonly page = inject(DOCUMENT);
  private readonly texts = inject(TranslateService);
  private readonly modals = inject(PnModalService);
  private readonly notifications = inject(NotificationsUtility);
  private readonly pendingForms = inject(PendingForms);
  /** The keys of people whose change hasn't been answered yet. */
  private readonly unanswered = new Set<string>();
  /** The keys of people who changed while the list was loading. The loaded list may be older than their row, so the row holds. */
  private readonly changedMeanwhile = new Set<string>();
  /** Changes by other devices to people whose own change is still unanswered. They are applied if that change fails. */
  private heardMeanwhile: AttendanceTrackingEntry[] = [];
  private readonly heardAt = new Map<string, number>();
  /** Changes that got no answer, until the message about them is closed or the list shows that they have been made. */
  private readonly lost = new Map<string, RowChange & { test: Test }>();
  private lostToast?: Toast;
  /** The day on which the person confirmed working on the list of another day; they aren't asked again on that day. */
  private meantOn = '';
  private reading?: Subscription;
  private afterReading?: () => void;

  /** Loads the list, also to catch up with other devices. The tab, the filter and the search text stay. */
  getQuickAttendanceMembers(then = this.afterReading): void {
    this.afterReading = then;
    this.reading?.unsubscribe();
    this.changedMeanwhile.clear();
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
    const shown = isOwn || text ? rows : [...new Set([...model.displayedMembers, ...rows])];
    if (!holdSame(shown, model.displayedMembers)) model.displayedMembers = shown;
    model.attendedMembersTotalCount = attended;
    model.absentMembersTotalCount = absent;
  }

  setFilter(filter: QuickAttendanceFilter): void {
    this.model.listMembersFilter = filter;
    this.localStorage.set(Storages.quickAttendanceFilter, filter, true);
    this.searchInMembers();
  }

  isBusy(row: AttendeeRow): boolean {
    return this.unanswered.has(attendeeKey(row));
  }

  /** False while leaving would lose changes: those that got no answer and, when the whole program ends, those on their way. */
  isStored(endsProgram: boolean): boolean {
    return !this.lost.size && !(endsProgram && this.unanswered.size);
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
    let changes = this.changesOf(wanted, isThere);
    if (this.model.quickAttendancVm?.CheckInFormId) {
      this.openCheckInForm(changes.filter(({ isOn }) => isOn).map(({ row }) => row));
      changes = changes.filter(({ isOn }) => !isOn);
    }
    if (!changes.length) return;
    const items = changes.map(({ row, isOn }) => ({ ...this.idsOf(row), IsCheckIn: isOn, FormUserEntryDto: null }));
    const request = this.service.addOrRemoveAttendance(items);
    this.send(
      changes,
      isThere,
      request,
      (row, isOn) => this.setAttended(row, isOn),
      (answer) => {
        this.addOrDeleteAttendanceCallback(answer, items);
        accepted?.();
      },
      lost,
    );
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
    const changes = this.changesOf(wanted, hasLeft);
    if (!changes.length) return;
    const request = this.service.checkOut(changes.map(({ row, isOn }) => ({ ...this.idsOf(row), IsCheckOut: isOn })));
    this.send(
      changes,
      hasLeft,
      request,
      (row, isOn) => (row.CheckoutDate = isOn ? this.now : null),
      () => changes.forEach(({ row, isOn }) => isOn && this.tell('quickAttendancePage.checkOut', row)),
    );
  }

  /** Shows check-ins that the service has accepted, and prints their name tags. */
  addOrDeleteAttendanceCallback({ ResultData }: Cards, items: readonly AttendanceChange[]): void {
    const { list, quickAttendancVm: vm } = this.model;
    const cards = ResultData ?? [];
    for (const item of items) {
      const row = list.find(item);
      if (!row || !vm) continue;
      this.changedMeanwhile.add(attendeeKey(row));
      this.setAttended(row, item.IsCheckIn, cards.find(({ MemberId }) => MemberId > 0 && MemberId === row.MemberId)?.CheckinDate);
      const isRunning =
        Date.parse(this.now) >= Date.parse(vm.ScheduleStartTimeString) &&
        Date.parse(this.now) <= Date.parse(vm.ScheduleEndTimeString);
      if (item.IsCheckIn) this.tell('quickAttendancePage.checkedIn', row);
      if (item.IsCheckIn) list.setLastAttendance(row, isRunning ? this.now : vm.ScheduleStartTimeString);
    }
    this.searchInMembers(false);
    const tags = cards.filter(({ CheckinCode }) => CheckinCode);
    if (vm?.IsNameTagEnabled && tags.length && canPrint) this.printChildTags?.(tags);
  }

  /**
   * Shows a change that was made on another device. Returns false when its person isn't on this list: a guest, or somebody who
   * was added on the other device.
   */
  applyLiveEntry(entry: AttendanceTrackingEntry): boolean {
    const { memberId, type, isCheckIn, date } = entry;
    const row = memberId > 0 ? this.model.list.find({ MemberId: memberId }) : undefined;
    if (!row) return false;
    if (this.isBusy(row)) {
      this.heardMeanwhile.push(entry);
      return true;
    }
    this.changedMeanwhile.add(attendeeKey(row));
    // This device's own changes come back here, too, and are no news.
    const isNews = (type === 'in' ? row.IsAttended : !!row.CheckoutDate) !== isCheckIn;
    if (isNews) this.heardAt.set(attendeeKey(row), Date.now());
    if (type === 'in') this.setAttended(row, isCheckIn, date);
    else row.CheckoutDate = isCheckIn ? (date ?? row.CheckoutDate ?? this.now) : null;
    this.searchInMembers(false);
    this.forgetLost();
    return true;
  }

  /**
   * Drops changes that have been made already, for example to a relative whom another device has just checked in. The rows are
   * looked up again, since the list may have been loaded since the people were chosen.
   */
  private changesOf(wanted: RowChange[], test: Test): RowChange[] {
    const current = wanted.map(({ row, isOn }) => ({ row: this.model.list.find(row) ?? row, isOn }));
    return current.filter(({ row, isOn }) => test(row) !== isOn && this.isChangeable(row));
  }

  private isChangeable(row: AttendeeRow): boolean {
    return !this.isBusy(row) && Date.now() - (this.heardAt.get(attendeeKey(row)) ?? 0) > UNSEEN_FOR;
  }

  private show(answer: QuickAttendanceVm | null): void {
    const { model } = this;
    if (!answer && model.quickAttendancVm) return;
    const vm = answer ?? ({ Model: [], ScheduleGroups: [] } as unknown as QuickAttendanceVm);
    if (!model.quickAttendancVm) this.start(vm);
    for (const row of vm.Model ?? []) {
      const shown = model.list.find(row);
      if (shown && (this.isBusy(row) || this.changedMeanwhile.has(attendeeKey(row)))) Object.assign(row, stateOf(shown));
    }
    model.quickAttendancVm = vm;
    model.list = new AttendeeList(vm.Model ?? []);
    this.searchInMembers();
    // When the answer to a check-in got lost, so did the codes for the name tags, which are still to be printed.
    this.printTagsOf(this.forgetLost());
  }

  private start(vm: QuickAttendanceVm): void {
    this.page.title = vm.ScheduleName;
    if (vm.IsCheckoutEnabled) this.model.selectedTab = CheckInTab.all;
    const stored = this.localStorage.get<Partial<QuickAttendanceFilter>>(Storages.quickAttendanceFilter, true);
    if (stored)
      this.setFilter(
        repairedFilter(
          stored,
          (vm.ScheduleGroups ?? []).map(({ Key }) => Number(Key)),
        ),
      );
  }

  private send(
    changes: RowChange[],
    test: Test,
    request: Observable<Cards>,
    show: (row: AttendeeRow, isOn: boolean) => void,
    accepted?: (answer: Cards) => void,
    lost?: () => void,
  ): void {
    const before = changes.map(({ row }) => ({ ...row }));
    const keys = before.map(attendeeKey);
    const answered = () => {
      keys.forEach((key) => this.unanswered.delete(key));
      const heard = this.heardMeanwhile.filter(({ memberId }) => keys.includes(attendeeKey({ MemberId: memberId })));
      this.heardMeanwhile = this.heardMeanwhile.filter((entry) => !heard.includes(entry));
      return heard;
    };
    keys.forEach((key) => this.unanswered.add(key));
    for (const { row, isOn } of changes) show(row, isOn);
    this.searchInMembers();
    const notSaved = () => {
      for (const old of before) Object.assign(this.model.list.find(old) ?? {}, stateOf(old));
      for (const entry of answered()) this.applyLiveEntry(entry);
      // After a lost answer no rows move: a notice names the person. A refusal names nobody, so they go back to their place.
      this.searchInMembers(!this.lost.has(keys[0]));
    };
    const saved = (answer: Cards) => {
      answered();
      keys.forEach((key) => this.changedMeanwhile.add(key));
      if (keys.filter((key) => this.lost.delete(key)).length) this.tellLost();
      accepted?.(answer);
    };
    const failed = (failure: unknown) => {
      tellsItself(failure);
      for (const change of changes) this.lost.set(attendeeKey(change.row), { ...change, test });
      this.tellLost();
      lost?.();
    };
    this.requests.save(request.pipe(tellRefusal(), tap({ error: failed })), saved, { alongside: true, notSaved });
  }

  /** Drops the unanswered changes that turn out to have been made. Returns the people among them who were checked in. */
  private forgetLost(): AttendeeRow[] {
    const made = [...this.lost].filter(([, { row, isOn, test }]) => {
      const current = this.model.list.find(row);
      return current && !this.isBusy(current) && test(current) === isOn;
    });
    for (const [key] of made) this.lost.delete(key);
    if (made.length) this.tellLost();
    return made.filter(([, { isOn, test }]) => isOn && test === isThere).map(([, { row }]) => row);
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

  private sendLost(): void {
    const changes = [...this.lost.values()];
    this.lost.clear();
    this.lostToast = undefined;
    this.sendCheckIn(changes.filter(({ test }) => test === isThere));
    this.checkOut(changes.filter(({ test }) => test === hasLeft));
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

  /** Sets or clears the check-in of a row. Without a given time, the row's own or the current time is used. */
  private setAttended(row: AttendeeRow, isAttended: boolean, at?: string | null): void {
    row.CheckinDate = isAttended ? (at ?? (row.IsAttended ? row.CheckinDate : null) ?? this.now) : null;
    row.IsAttended = isAttended;
    if (!isAttended) row.CheckoutDate = null;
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
