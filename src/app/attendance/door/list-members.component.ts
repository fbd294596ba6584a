import { InputModalityDetector } from '@angular/cdk/a11y';
import { CdkVirtualScrollViewport, ScrollingModule, VIRTUAL_SCROLL_STRATEGY } from '@angular/cdk/scrolling';
import {
  ChangeDetectionStrategy,
  Component,
  DOCUMENT,
  ElementRef,
  inject,
  Injector,
  OnDestroy,
  OnInit,
  TemplateRef,
  viewChild,
} from '@angular/core';
import { MatTabsModule } from '@angular/material/tabs';
import { ActivatedRoute } from '@angular/router';
import { Actions, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { auditTime, filter, fromEvent, merge, type Observable, skip, Subject } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { ScreenWidth } from '@app/core/constants/limits';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { focusOn } from '@app/core/heard/kept-focus';
import { Keyboard } from '@app/core/native/device-groups';
import { ContentTitleService } from '@app/core/navigation/content-title.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { environment } from '@app/core/settings/environment';
import { nextRender } from '@app/core/utilities/next-render';
import { AttendanceActions, type AttendanceCard, type AttendeeRow } from '@app/events';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import type { MemberChangeEvent } from '@app/shared/dialogs/member-change-event';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { askBeforeLoss } from '@app/shared/guards/unsaved-changes';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { NavCharsListComponent, type NavCharsSelection } from '@app/shared/nav-chars/nav-chars-list.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { PnDatePipe, PnTimePipe } from '@app/shared/pipes';
import { CodeScanner } from '@app/shared/qr-scanner/code-scanner';
import { checkInFormUrl } from '../check-in-form/check-in-form-address';
import { attendanceFeature, trackingResumed } from '../live/attendance.store';
import { AddPeopleComponent } from './add-people.component';
import { CheckInTab } from './attendee-list';
import { CheckInOutBtnComponent } from './check-in-out-btn.component';
import { DoorCodes } from './door-codes';
import { DoorPresses } from './door-presses';
import { DrawnRows } from './drawn-rows';
import { ExportModalComponent } from './export-modal.component';
import { FamilyMenuComponent } from './family-menu.component';
import { LineScroll } from './line-scroll';
import { ListMembersManager } from './list-members.manager';
import { PrintChildTagsComponent } from './print-child-tags.component';
import { isDefaultFilter, type QuickAttendanceFilter } from './quick-attendance-filter';
import { QuickAttendanceFilterComponent } from './quick-attendance-filter.component';

/** In milliseconds. A family's check-ins arrive one by one; after this pause, the list is loaded once for all of them. */
const CATCH_UP_AFTER = 200;

/** The check-in desk of one occurrence: shows who is there and who isn't yet. */
@Component({
  selector: 'pn-list-members',
  imports: [
    AddPeopleComponent,
    CheckInOutBtnComponent,
    FamilyMenuComponent,
    IconComponent,
    MatTabsModule,
    MemberInfoComponent,
    MobileActionDirective,
    NavCharsListComponent,
    NoDataResultComponent,
    PnDatePipe,
    PnTimePipe,
    PrintChildTagsComponent,
    ScrollingModule,
    TranslatePipe,
  ],
  providers: [
    ListMembersManager,
    DoorCodes,
    DoorPresses,
    LineScroll,
    { provide: VIRTUAL_SCROLL_STRATEGY, useExisting: LineScroll },
  ],
  templateUrl: './list-members.component.html',
  styleUrl: './list-members.component.scss',
  host: { '(window:resize)': 'resized()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListMembersComponent extends BaseComponent implements OnInit, OnDestroy, GuardedPage {
  protected readonly manager = inject(ListMembersManager);
  protected readonly codes = inject(DoorCodes);
  protected readonly scroll = inject(LineScroll);
  protected readonly rights = inject(PermissionService).holders;
  protected readonly model = this.manager.model;
  protected readonly CheckInTab = CheckInTab;
  protected readonly isDefaultFilter = isDefaultFilter;
  protected rows: AttendeeRow[] = [];
  protected isNarrow = false;
  /** The place in the list of the person whose family menu is open. */
  protected familyPlace = -1;
  protected showQRScan = false;

  private readonly store = inject(Store);
  private readonly actions = inject(Actions);
  private readonly hub = inject(ModalCommunication);
  private readonly modals = inject(PnModalService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly titles = inject(ContentTitleService);
  private readonly modality = inject(InputModalityDetector);
  private readonly scanner = inject(CodeScanner);
  private readonly page = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly scheduleId = Number(inject(ActivatedRoute).snapshot.params['id']);
  private readonly viewport = viewChild(CdkVirtualScrollViewport);
  private readonly searchBox = viewChild.required<ElementRef<HTMLInputElement>>('box');
  private readonly letters = viewChild(NavCharsListComponent);
  private readonly tags = viewChild.required(PrintChildTagsComponent);
  private readonly additionalTitle = viewChild.required<TemplateRef<unknown>>('additionalTitle');
  private readonly isBehind = new Subject<void>();
  private readonly drawnRows = new DrawnRows();

  ngOnInit(): void {
    const { manager, hub, scheduleId } = this;
    const { requests } = manager;
    this.clearBodyContentWithoutSkeleton();
    this.resized();
    this.page.body.classList.add('attendancelistMembers');
    void this.scanner.canScan().then((canScan) => (this.showQRScan = canScan));
    queueMicrotask(() => this.titles.changeAddtionalTitle(this.additionalTitle()));
    manager.scheduleId = scheduleId;
    manager.printChildTags = (cards) => this.tags().print(cards);
    manager.getQuickAttendanceMembers();

    const resumed = merge(this.isBehind, this.actions.pipe(ofType(trackingResumed)), fromEvent(window, 'online'));
    requests.listen(resumed.pipe(auditTime(CATCH_UP_AFTER)), () => manager.getQuickAttendanceMembers());
    requests.listen(hub.formChangedAnnounced$, () => manager.learnForm());
    requests.listen(fromEvent<KeyboardEvent>(this.page, 'keydown'), (press) => {
      if (this.rights.scheduleDates.checkIn) this.codes.hear(press);
    });
    requests.listen(this.codes.searched, () => {
      if (!this.letters()?.isAll) this.letters()?.refresh();
      this.scrollToTop();
    });
    requests.listen(hub.membersChangeAnnounced$, (change) => this.personChanged(change));
    requests.listen(hub.addedNonParticipantsAttendanceAnnounced$, ({ ResultData }) => this.added(ResultData as AttendeeRow[]));
    requests.listen(hub.eventAttendanceAnnounced$, ({ result, attendances }) => {
      manager.addOrDeleteAttendanceCallback(result as JsonActionResult<AttendanceCard[]>, attendances);
      // The check-in form has just lain over the list, so nobody aims at a row.
      manager.searchInMembers();
    });
    // The first value is left over from an earlier visit to this page, so it is skipped.
    requests.listen(this.store.select(attendanceFeature.selectCheckinTracking).pipe(skip(1), filter(Boolean)), (entry) => {
      if (entry.scheduleId === scheduleId && !manager.applyLiveEntry(entry)) this.isBehind.next();
    });
    this.store.dispatch(AttendanceActions.START_TRACKING({ scheduleId }));
  }

  ngOnDestroy(): void {
    this.page.body.classList.remove('attendancelistMembers');
    this.titles.changeAddtionalTitle(null);
    this.store.dispatch(AttendanceActions.STOP_TRACKING({ scheduleId: this.scheduleId }));
  }

  /** Asks before check-ins without an answer are lost. Pages with this guard also get no questions that open by themselves. */
  canDeactivate(nextUrl: string): boolean | Observable<boolean> {
    return this.manager.isStored(!nextUrl) || askBeforeLoss();
  }

  protected resized(): void {
    this.isNarrow = window.innerWidth < ScreenWidth.tabletView;
  }

  protected navListChanged({ data, buttonClicked }: NavCharsSelection<AttendeeRow>): void {
    const place = this.drawn.findIndex((person) => person.contains(this.page.activeElement));
    if (place >= 0) void this.keepFocus(this.rows[place + this.firstDrawn]);
    this.scroll.setPerLine(this.isNarrow ? 1 : 2);
    this.rows = data;
    if (buttonClicked) this.scrollToTop();
  }

  /** True when somebody goes through the list by keyboard, row by row, without searching for each person. */
  protected get isRollCalled(): boolean {
    return !this.model.searchByName && this.modality.mostRecentModality === 'keyboard';
  }

  /**
   * True when the person has gone on to something outside the list, which then keeps the focus. In Safari a pressed button leaves
   * the focus to the panel around it.
   */
  protected get isElsewhere(): boolean {
    const { activeElement, body } = this.page;
    return activeElement !== body && !activeElement?.closest('.panel:focus, .person, [role=menu]');
  }

  /**
   * After a change of the list, the focus stays on the same person's button. When that person has left the list, it goes to the
   * next row if somebody goes through the list by keyboard, otherwise to the search box.
   */
  protected async keepFocus(person?: AttendeeRow, checkout = false, place = this.rows.indexOf(person!)): Promise<void> {
    const following = place < 0 ? [] : this.rows.slice(place);
    await nextRender(this.injector);
    if (this.isElsewhere) return;
    const row = person && this.drawn[this.placeOf(person) - this.firstDrawn];
    if (row?.contains(this.page.activeElement)) return;
    const buttons = row?.querySelectorAll<HTMLElement>('pn-check-in-out-btn button') ?? [];
    const button = buttons[checkout ? 0 : buttons.length - 1];
    if (button) return button.focus({ preventScroll: true });
    const next = following.find((one) => this.placeOf(one) >= 0);
    // Focuses the row and not its button: on the button, a second Enter would check in the next person.
    if (this.isRollCalled && next && focusOn(this.drawn[this.placeOf(next) - this.firstDrawn])) return;
    this.leaveRow();
  }

  /**
   * On the button of whoever was just pressed, the Enter of a code reader would take them back. Runs before the click, since a
   * question or a form that this opens gives the focus back to where it was.
   */
  protected leaveRow(): void {
    // On a touch screen, focusing the search box would open the on-screen keyboard over the list.
    const isByFinger = this.modality.mostRecentModality === 'touch';
    const rest = isByFinger ? this.element.querySelector<HTMLElement>('.panel')! : this.searchBox().nativeElement;
    rest.focus({ preventScroll: true });
    // The selected text is replaced by the next name that is typed.
    if (rest instanceof HTMLInputElement) rest.select();
  }

  protected clearSearch(box: HTMLInputElement): void {
    this.codes.search('');
    box.focus();
  }

  protected placeOf(row: AttendeeRow): number {
    return this.rows.indexOf(this.model.list.find(row) ?? row);
  }

  /** Tells the list which row element to use for a person. The list calls it for each drawn row, beginning with the first. */
  protected readonly drawnRow = (place: number, row: AttendeeRow): number | undefined => {
    const { start, end } = this.viewport()?.getRenderedRange() ?? { start: 0, end: 0 };
    if (place === start) this.drawnRows.change(this.rows.slice(start, end));
    return this.drawnRows.numberOf(row);
  };

  protected enter(box: HTMLInputElement): void {
    if (this.rights.scheduleDates.checkIn) this.codes.enter();
    // A code reader types faster than the page is redrawn, so the binding may have missed the number and wouldn't empty the box.
    box.value = this.model.searchByName;
    // The code of a booking stays in the box. Selected, it is replaced by the reader's next code.
    box.select();
  }

  protected changeList(tab: CheckInTab): void {
    this.model.selectedTab = tab;
    this.model.isTabChosen = true;
    this.manager.searchInMembers();
    this.scrollToTop();
  }

  protected toggleQRReader(box: HTMLInputElement): void {
    this.model.isScanReaderOn = !this.model.isScanReaderOn;
    if (this.model.isScanReaderOn) box.focus();
  }

  /** Ends the reader mode when the focus leaves the box, but not when the print dialog or another window comes to the front. */
  protected stopQRReader(box: HTMLInputElement): void {
    if (this.page.activeElement !== box) this.model.isScanReaderOn = false;
  }

  protected scrolledTo(index: number): void {
    if (index && environment.isNative) void Keyboard.hide();
  }

  protected openDialog(): void {
    const data = { filter: this.model.listMembersFilter, schedule: this.model.quickAttendancVm };
    const dialog = this.dialogs.openDialog<unknown, QuickAttendanceFilter>(QuickAttendanceFilterComponent, data, 'md');
    dialog.afterClosed().subscribe((chosen) => chosen && this.manager.setFilter(chosen));
  }

  protected openExportDialog(): void {
    const { quickAttendancVm: schedule, attendedMembersTotalCount: attended, absentMembersTotalCount: absent } = this.model;
    this.dialogs.openDialog(ExportModalComponent, { schedule, attended, absent });
  }

  private get drawn(): HTMLElement[] {
    return [...this.element.querySelectorAll<HTMLElement>('.person')];
  }

  private get firstDrawn(): number {
    return this.viewport()?.getRenderedRange().start ?? 0;
  }

  private scrollToTop(): void {
    this.viewport()?.scrollToIndex(0);
  }

  private personChanged({ isQuickAdd, result }: MemberChangeEvent): void {
    const created = (isQuickAdd ? result?.ResultData : null) as Partial<AttendeeRow & { Key: number }> | null;
    const formId = this.model.quickAttendancVm?.CheckInFormId || this.manager.newcomerFormId;
    const memberId = created?.MemberId ?? created?.Key;
    if (formId && memberId) {
      this.modals.openModal(checkInFormUrl({ formId, scheduleId: this.scheduleId, memberId, isNonParticipantsAttendance: true }));
    } else this.added(created?.IsAttended ? [created as AttendeeRow] : []);
  }

  /** After people were added, the list is loaded again and sorted anew: the families of their relatives have changed, too. */
  private added(rows: AttendeeRow[] | null): void {
    const members = (rows ?? []).map(({ MemberId: memberId, CheckinDate: date }) => ({
      scheduleId: this.scheduleId,
      memberId,
      date,
      isCheckIn: true,
      type: 'in' as const,
    }));
    if (members.length) this.store.dispatch(AttendanceActions.CHECK_IN_STATE_CHANGES({ members }));
    this.manager.printTagsOf(rows ?? []);
    this.manager.getQuickAttendanceMembers(() => this.manager.searchInMembers());
  }
}
