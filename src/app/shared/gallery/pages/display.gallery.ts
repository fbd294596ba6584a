/*
 * Provides fixed records for components that only show data: dashboard cards, files, sessions, and
 * who created and changed a record. The card variants are derived from one base object, and the
 * sessions from a short list of subjects, so a new sample needs only what differs. The external
 * template reads these fields; no service is called.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { CardLayoutComponent } from '../../card-layout/card-layout.component';
import { DashboardCard } from '../../dashboard-card/dashboard-card';
import { DashboardCardComponent } from '../../dashboard-card/dashboard-card.component';
import { FilesViewerComponent } from '../../files-viewer/files-viewer.component';
import { IconComponent } from '../../icon/icon.component';
import { IconAsImageComponent } from '../../icon-as-image/icon-as-image.component';
import { LabelValuePairComponent } from '../../label-value-pair/label-value-pair.component';
import { EmptyValueDirective } from '../../member-fields/empty-value.directive';
import { MemberInfoComponent } from '../../member-info/member-info.component';
import { PnModelErrorComponent } from '../../messages/model-error.component';
import { NoDataResultComponent } from '../../no-data/no-data-result.component';
import { RecordInfo, RecordInfoComponent } from '../../record-info/record-info.component';
import { EventSession, ListSessionsComponent } from '../../sessions/list-sessions.component';
import { SkeletonComponent } from '../../skeleton/skeleton.component';
import { SocialShareComponent } from '../../social-share/social-share.component';
import { ToolbarComponent } from '../../toolbar/toolbar.component';

/**
 * Complete base card that the variants below spread. A property added here reaches each of them
 * unless they override it.
 */
const card: DashboardCard = {
  CardTitle: 'People',
  CardText: 'came last Sunday',
  CardValue: 248,
  Class: '',
  Currency: '',
  PageUrl: '/Core/Member',
  PercentageValue: 0,
  SecondValue: null,
  SecondText: '',
  SecondPageUrl: '',
};

@Component({
  imports: [
    CardLayoutComponent,
    DashboardCardComponent,
    EmptyValueDirective,
    FilesViewerComponent,
    IconAsImageComponent,
    IconComponent,
    LabelValuePairComponent,
    ListSessionsComponent,
    MatMenuModule,
    MemberInfoComponent,
    NoDataResultComponent,
    PnModelErrorComponent,
    RecordInfoComponent,
    SkeletonComponent,
    SocialShareComponent,
    ToolbarComponent,
  ],
  templateUrl: './display.gallery.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DisplayGallery {
  /**
   * The overrides must follow the spread, or the base values would win. "Visits" replaces the
   * numbers and the link but keeps the text "came last Sunday"; "Giving" keeps the percentage of 0
   * and has no second value. The closing null is a permitted entry, so code that reads this list
   * has to check for it before touching a property.
   */
  readonly cards: (DashboardCard | null)[] = [
    card,
    {
      ...card,
      CardTitle: 'Visits',
      CardValue: 12,
      Class: 'negative',
      PageUrl: '',
      PercentageValue: 3,
      SecondValue: 40,
      SecondText: 'planned',
    },
    { ...card, CardTitle: 'Giving', CardText: 'this month', CardValue: 1840.5, Currency: '$', PageUrl: '/Core/Contribution' },
    null,
  ];
  readonly files = [
    { FileName: 'Summer camp.pdf', Size: 482_113, Path: '/assets/images/camp.pdf' },
    { FileName: 'Choir.PNG', Size: 20_480, Path: '/assets/images/Unknown.png' },
  ];
  /**
   * The index is written into the hour: 0 gives 10:00 to 10:45 and 1 gives 11:00 to 11:45. This
   * works for at most ten subjects, since index 10 would produce the hour "110". Every entry after
   * the first gets the second name and counts as deleted.
   */
  readonly sessions: EventSession[] = ['Opening prayer', 'Bible study'].map((Subject, at) => ({
    Id: at + 1,
    Subject,
    StartDateTime: `2026-03-08T1${at}:00:00`,
    EndDateTime: `2026-03-08T1${at}:45:00`,
    MemberId: 12 + at,
    MemberName: at ? 'Daniel Okafor' : 'Mariam Girgis',
    MemberIsDeleted: !!at,
  }));
  /**
   * Months in the Date constructor count from 0, so these are 4 January and 9 March 2026, in local
   * time.
   */
  readonly record: RecordInfo = {
    CreatedOn: new Date(2026, 0, 4),
    CreatedById: 12,
    CreatedByNameFullName: 'Mariam Girgis',
    LastModifiedOn: new Date(2026, 2, 9),
    LastModifiedById: -1,
    LastModifiedByNameFullName: 'Support',
  };
}
