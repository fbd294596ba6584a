import {
  AfterViewInit,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  Input,
  NgZone,
  OnChanges,
  OnInit,
  signal,
  ViewChild,
  ViewEncapsulation,
} from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe, TranslateService as Texts } from '@ngx-translate/core';
import dayjs from 'dayjs';
import { fromEvent, type Subscription } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { CalendarStorages } from '@app/core/constants/storage-keys';
import { CalendarView, SystemCalendar } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { WINDOW } from '@app/core/settings/window';
import { Globals } from '@app/core/state/globals';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { WidgetControlsUtility } from '@app/core/utilities/widget-controls.utility';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { OccurrenceLinks } from '../lists/occurrence-links';
import type { CalendarVm } from '../records/calendar-vm';
import { type CalendarEntry, entriesOf } from './calendar-entries';
import { CalendarItemsReader } from './calendar-items.reader';
import { knownView } from './calendar-ranges';
import { type SchedulerHost, SchedulerManager } from './scheduler.manager';

/** The event editor has the calendar under this id read again after a save. */
const WIDGET_ID = 'calendarScheduler';
const LEAST_HEIGHT = 320;

const VIEWS = [
  { name: CalendarView.Day, key: 'common.day' },
  { name: CalendarView.Week, key: 'common.week' },
  { name: CalendarView.Month, key: 'common.month' },
  { name: CalendarView.Agenda, key: 'common.agenda' },
  { name: CalendarView.AgendaYearView, key: 'common.agendaYear' },
];

const PAGES: Partial<Record<number, string>> = {
  [SystemCalendar.FollowUp]: '/Core/FollowUp',
  [SystemCalendar.Birthday]: '/Core/Report/Birthday',
};

/** Occurrences, birthdays and follow-ups by day, week, month or as an agenda. */
@Component({
  selector: 'pn-event-scheduler',
  imports: [IconComponent, MatCheckbox, TranslatePipe],
  templateUrl: './scheduler.component.html',
  styleUrls: ['./library-layout.css', './library-theme.css', './scheduler.component.scss'],
  providers: [SchedulerManager],
  // The library draws its own elements.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SchedulerComponent extends BaseComponent implements SchedulerHost, OnInit, OnChanges, AfterViewInit {
  @Input({ required: true }) actionUrl!: string;
  @Input() calendarsList: readonly CalendarVm[] = [];
  /** The ids of the calendars whose items show. */
  @Input() checked: readonly number[] = [];
  @Input() canCreateEvent = false;
  /** Inside another site's frame, stored occurrences open in a window of their own. */
  @Input() isEmbed = false;
  /** For those who haven't chosen a view yet. */
  @Input() defaultView = CalendarView.Agenda;

  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly manager = inject(SchedulerManager);
  protected readonly model = { showDetails: false };
  protected readonly reading = signal<'running' | 'failed' | 'done'>('running');
  protected readonly views = VIEWS;
  @ViewChild('widget', { static: true }) private readonly widget!: ElementRef<HTMLElement>;
  private readonly localStorage = inject(LocalStorageWrapper);
  private readonly widgetControls = inject(WidgetControlsUtility);
  private readonly destroyed = inject(DestroyRef);
  private readonly globals = inject(Globals);
  private readonly links = inject(OccurrenceLinks);
  private readonly injector = inject(Injector);
  private readonly navigation = inject(PnNavigation);
  private readonly texts = inject(Texts);
  private readonly window = inject(WINDOW);
  private readonly zone = inject(NgZone);
  private readonly requests = new ScreenRequests(this.destroyed);
  private entries: CalendarEntry[] = [];
  private range?: { from: string; to: string };
  private request?: Subscription;
  private isUnrolled = false;

  ngOnInit(): void {
    this.model.showDetails = !!this.localStorage.get(CalendarStorages.showSchedulerViewDetails, true);
    this.manager.view.set(knownView(this.localStorage.get(CalendarStorages.calendarView, true)) ?? this.defaultView);
    this.destroyed.onDestroy(this.widgetControls.announceWidget(WIDGET_ID, () => this.read()));
  }

  ngOnChanges(): void {
    this.refreshFilterCheckbox();
  }

  ngAfterViewInit(): void {
    this.requests.listen(this.texts.stream('common.month'), () => {
      this.manager.drawScheduler(this.widget.nativeElement, this);
      this.fitSchedulerWidget();
    });
    this.zone.runOutsideAngular(() => {
      // The page's area changes with the phone's tab bar, and the toolbar when its title wraps.
      const observer = new ResizeObserver(() => this.fitSchedulerWidget());
      for (const part of [this.pageArea, this.widget.nativeElement.previousElementSibling]) if (part) observer.observe(part);
      this.destroyed.onDestroy(() => observer.disconnect());
      this.requests.listen(fromEvent(this.window, 'resize'), () => this.fitSchedulerWidget());
    });
  }

  refreshFilterCheckbox(): void {
    const colors = new Map(this.calendarsList.map(({ Id, Color }) => [Id, Color]));
    const shown = this.entries.filter(({ OwnerID }) => this.checked.includes(OwnerID));
    this.manager.showEntries(shown, (id) => colors.get(id));
  }

  /** Shows everything without scrolling, for paper, for as long as `use` takes. */
  async unrolled(use: () => unknown, width: string): Promise<void> {
    const frame = () => new Promise((drawn) => this.window.requestAnimationFrame(drawn));
    this.isUnrolled = true;
    this.element.classList.add('unrolled');
    this.element.style.width = width;
    this.manager.setHeight('auto');
    this.manager.drawAll();
    try {
      // The library measures in one frame and places its entries in the next.
      for (let count = 0; count < 3; count++) await frame();
      await use();
    } finally {
      this.isUnrolled = false;
      this.element.classList.remove('unrolled');
      this.element.style.width = '';
      this.manager.limitDays();
      this.fitSchedulerWidget();
    }
  }

  isNarrow(): boolean {
    return this.isMobile() || this.isIpadPortrait();
  }

  showsDetails(): boolean {
    return this.model.showDetails;
  }

  rangeShown(from: string, to: string): void {
    if (from === this.range?.from && to === this.range.to) return;
    this.range = { from, to };
    this.read();
  }

  entryChosen({ OwnerID, TaskId, Start, isVirtual }: CalendarEntry): void {
    const page = PAGES[OwnerID];
    if (page) {
      const memberId = this.globals.currentUserSettingsVm?.CurrentMembeId ?? '';
      void this.navigation.navigate(`${page}?date=${Start.slice(0, 10)}&memberId=${memberId}`);
    } else if (isVirtual) {
      const stored = this.links.pageOf({ EventId: Number(TaskId), ScheduleId: 0, ScrambledScheduleId: '', Date: Start });
      this.requests.ask(stored, (path) => path && void this.navigation.navigate(path));
    } else if (this.isEmbed) {
      this.window.open(this.navigation.getUrlWithServiceId(this.links.eventPageUrl(TaskId)), '_blank');
    } else {
      void this.navigation.navigate(this.links.eventPageUrl(TaskId));
    }
  }

  slotChosen(start: Date): void {
    if (this.manager.view() === CalendarView.Month && this.isNarrow()) this.dayChosen(start);
    else if (this.canCreateEvent) void this.createEvent(start);
  }

  private async createEvent(start: Date): Promise<void> {
    // Visitors, who see the same calendar, never need it.
    const { PnModalService } = await import('@app/shared/dialogs/pn-modal.service');
    this.injector.get(PnModalService).openModal(`/Meetings/Schedule/New?day=${dayjs(start).format('YYYY-MM-DDTHH:mm')}`);
  }

  dayChosen(day: Date): void {
    this.show(CalendarView.Day, day);
  }

  protected show(view: CalendarView, day?: Date): void {
    this.localStorage.set(CalendarStorages.calendarView, view, true);
    this.manager.changeView(view, day);
  }

  protected onShowDetailsChange(isTicked: boolean): void {
    this.model.showDetails = isTicked;
    this.localStorage.set(CalendarStorages.showSchedulerViewDetails, isTicked, true);
    this.refreshFilterCheckbox();
  }

  private read(): void {
    if (!this.range) return;
    const { from, to } = this.range;
    this.request?.unsubscribe();
    this.reading.set('running');
    this.request = this.requests.load(
      new CalendarItemsReader(this.actionUrl).read(from, to),
      (items) => {
        this.reading.set('done');
        this.entries = entriesOf(items, from, to);
        this.refreshFilterCheckbox();
        this.manager.scrollToFirstEvent();
      },
      () => this.reading.set('failed'),
    );
  }

  /** The calendar scrolls within itself, so that its toolbar and its days' names stay in sight. */
  private fitSchedulerWidget(): void {
    if (this.isUnrolled) return;
    const area = this.pageArea;
    const bottom = area ? area.getBoundingClientRect().bottom - area.scrollTop : this.window.innerHeight - this.window.scrollY;
    const padding = parseFloat(getComputedStyle(area ?? this.element.parentElement!).paddingBottom);
    const room = bottom - padding - this.widget.nativeElement.getBoundingClientRect().top - this.element.clientTop;
    this.manager.setHeight(Math.max(Math.floor(room), LEAST_HEIGHT));
  }

  private get pageArea(): Element | null {
    return this.element.closest('.layout-content');
  }
}
