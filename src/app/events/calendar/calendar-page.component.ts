import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, ViewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { from, merge } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { RoleType, SystemCalendar } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { WidgetKitService } from '@app/core/services/widget-kit.service';
import { WINDOW } from '@app/core/settings/window';
import { Globals } from '@app/core/state/globals';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { TranslateService } from '@app/core/translate/translate.service';
import { MultipleColorPaletteComponent } from '@app/shared/color-palette/multiple-color-palette.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { EventEmitterService } from '@app/shared/event-emitter/event-emitter.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { canPrint } from '@app/shared/print/can-print';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { CalendarService } from '../records/calendar.service';
import { ALL_CALENDARS } from '../records/calendar-item';
import type { CalendarVm } from '../records/calendar-vm';
import { storeCalendarFilter, storedCalendarFilter } from './calendar-filter';
import { SchedulerComponent } from './scheduler.component';

const { Birthday, FollowUp, MeetingDates } = SystemCalendar;

/** The staff's calendar. */
@Component({
  imports: [
    FormsModule,
    IconComponent,
    MatMenuModule,
    MultipleColorPaletteComponent,
    NoDataResultComponent,
    SchedulerComponent,
    TranslatePipe,
  ],
  templateUrl: './calendar-page.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CalendarPageComponent extends BaseComponent implements OnInit {
  protected readonly model = {
    readActionUrl: Actions.Core.Calendar.calendarUrl,
    /** Null until the first answer. */
    calendarsList: null as CalendarVm[] | null,
    checkedList: [] as number[],
    withFeeds: [] as CalendarVm[],
  };
  protected readonly calendarFields = { key: 'Id', display: 'Name' };
  protected readonly rights = inject(PermissionService).holders;
  protected readonly isGroupLeader = inject(Globals).currentUserSettingsVm?.SecurityRoleType === RoleType.GroupLeader;
  @ViewChild(SchedulerComponent) private readonly scheduler?: SchedulerComponent;
  private readonly localStorage = inject(LocalStorageWrapper);
  private readonly calendars = inject(CalendarService);
  private readonly calendarNews = inject(EventEmitterService).listeners.calendars;
  private readonly dialogs = inject(DialogService);
  private readonly kit = inject(WidgetKitService);
  private readonly translate = inject(TranslateService);
  private readonly window = inject(WINDOW);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.listCalendars();
    // The calendars are also kept from within the event editor.
    const { added, updated, deleted } = this.calendarNews;
    this.requests.listen(merge(added, updated, deleted), () => this.listCalendars());
  }

  protected filterChanged(ids: number[]): void {
    this.model.checkedList = ids;
    storeCalendarFilter(this.localStorage, ids);
  }

  protected printPdf(): void {
    const { scheduler } = this;
    if (!scheduler) return;
    const prints = canPrint && this.translate.isArabicLang;
    const done = scheduler.unrolled(
      () => (prints ? this.window.print() : this.kit.exportElement(scheduler.element, 'Calendar Export')),
      '900px',
    );
    this.requests.ask(from(done), () => {});
  }

  protected share(): void {
    void this.dialogs.openFeatureDialog('shareCalendar', { calendersList: this.model.withFeeds });
  }

  protected manageCalendars(): void {
    void this.dialogs.openFeatureDialog('calendars', {});
  }

  private listCalendars(): void {
    const show = (all: CalendarVm[] | null) => {
      const allowed = (all ?? []).filter(({ Id }) => this.mayRead(Id));
      this.model.withFeeds = allowed.filter(({ Url }) => Url);
      this.model.calendarsList = allowed.filter(({ Id }) => Id !== ALL_CALENDARS);
      if (all) this.restoreFilter(this.model.calendarsList);
    };
    this.requests.load(this.calendars.listCalendars(false), show);
  }

  private restoreFilter(calendars: CalendarVm[]): void {
    const stored = storedCalendarFilter(this.localStorage);
    if (stored) this.model.checkedList = stored.filter((id) => calendars.some(({ Id }) => Id === id));
    else this.filterChanged([FollowUp, MeetingDates, Birthday].filter((id) => this.mayRead(id)));
  }

  private mayRead(calendarId: number): boolean {
    if (calendarId === FollowUp) return this.rights.followUp.read;
    return calendarId !== MeetingDates || this.rights.scheduleDates.read;
  }
}
