import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { Subscription } from 'rxjs';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { EventService, type OccurrenceCardVm } from '@app/events';
import { LightEventComponent } from '@app/events/screens';
import { MemberDashboardService, type MemberMeetingInfo, type MemberScheduleItem } from '@app/people';
import type { DashboardCard } from '@app/shared/dashboard-card/dashboard-card';
import { DashboardCardComponent } from '@app/shared/dashboard-card/dashboard-card.component';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ExportButtonComponent } from '@app/shared/table/export-button.component';
import { PortionsDirective } from '@app/shared/virtual-scroll/portions.directive';

/** What one person came to, missed and has booked. */
@Component({
  selector: 'pn-member-meeting-dates',
  imports: [
    DashboardCardComponent,
    DateRangeComponent,
    ExportButtonComponent,
    FormsModule,
    IconComponent,
    LightEventComponent,
    MatSlideToggle,
    NoDataResultComponent,
    PortionsDirective,
    TranslatePipe,
  ],
  templateUrl: './meeting-dates.component.html',
  styleUrl: '../reports/reports.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MeetingDatesComponent implements OnInit {
  private readonly dateUtility = inject(DateUtility);
  @Input({ required: true }) memberId!: number;
  @Input() isArchivedOrTempDeleted = false;
  @Input() isTabActive = false;

  protected readonly rights = inject(PermissionService).holders.scheduleDates;
  protected readonly service = inject(MemberDashboardService);
  protected readonly filter = {
    MemberId: 0,
    From: this.dateUtility.getDateMomentFormat(this.dateUtility.getDateOfFirstDayOfCurrentYear()),
    To: null as string | null,
    IsCheckedInOnly: false,
  };
  protected memberSchedules?: MemberScheduleItem[];
  protected memberCards: DashboardCard[] = [];
  protected bookingEvents?: OccurrenceCardVm[];
  protected isBookEventView = false;

  private readonly events = inject(EventService);
  private readonly navigation = inject(PnNavigation);
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private listing?: Subscription;
  private counting?: Subscription;

  ngOnInit(): void {
    this.filter.MemberId = this.memberId;
    this.load();
  }

  protected load(): void {
    this.listSchedules();
    this.counting?.unsubscribe();
    if (!this.rights.viewAttendance) return;
    const figures = this.service.getMemberMeetingInfo({ ...this.filter });
    this.counting = this.requests.load(figures, (info) => info && this.showFigures(info));
  }

  protected listSchedules(): void {
    this.listing?.unsubscribe();
    const rows = this.service.listMemberSchedules({ ...this.filter });
    this.listing = this.requests.load(rows, (found) => (this.memberSchedules = found ?? []));
  }

  protected listBookingEvents(): void {
    this.isBookEventView = true;
    if (this.bookingEvents) return;
    this.requests.load(
      this.events.getAllowedBookingEventsForMember<OccurrenceCardVm[] | null>(this.memberId),
      (found) => (this.bookingEvents = found ?? []),
    );
  }

  protected openBooking({ ScrambledScheduleId, ScrambledBookingId }: MemberScheduleItem): void {
    void this.navigation.navigate(`/event/${ScrambledScheduleId || 0}?bookingId=${ScrambledBookingId ?? ''}`);
  }

  private showFigures({
    NoOfAttendedSchedules: came,
    NoOfNotAttendedSchedules: missed,
    AttendanceRate,
    PercentageValue,
  }: MemberMeetingInfo): void {
    const card = (titleKey: string, CardValue: number | string, CardText = this.translate.instant('common.meetings')) =>
      ({ CardTitle: this.translate.instant(titleKey), CardValue, CardText, PercentageValue, SecondValue: null }) as DashboardCard;
    this.memberCards =
      came || missed
        ? [
            card('member.AttendanceTab', came),
            card('member.absentees', missed),
            card('member.AttendanceRateLabel', `${AttendanceRate}%`, ''),
          ]
        : [];
  }
}
