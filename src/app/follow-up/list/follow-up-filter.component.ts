import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatExpansionModule } from '@angular/material/expansion';
import { TranslatePipe } from '@ngx-translate/core';
import { PermissionService } from '@app/core/permissions/permission.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { type FollowUpCriteria, type FollowUpFilterVm, FollowUpStatus } from '../records/follow-up-records';

const STATUSES = [
  [FollowUpStatus.All, 'common.all'],
  [FollowUpStatus.Done, 'common.done'],
  [FollowUpStatus.Pending, 'common.waitingStatus'],
] as const;

/** The sections of the list's advanced search. They write into `criteria`. */
@Component({
  selector: 'pn-follow-up-filter',
  imports: [
    ComboBoxComponent,
    DateRangeComponent,
    FormsModule,
    MatExpansionModule,
    MultiSelectComponent,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './follow-up-filter.component.html',
  styleUrl: './follow-up-filter.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FollowUpFilterComponent {
  readonly criteria = input.required<FollowUpCriteria>();
  readonly lists = input.required<FollowUpFilterVm>();

  protected readonly rights = inject(PermissionService).holders.followUp;
  private readonly translate = inject(TranslateService);
  protected readonly statuses = STATUSES.map(([Key, textKey]) => ({ Key, Value: this.translate.instant(textKey) }));
  /** The sections that a link has filled in start open; what is chosen later opens and closes nothing. */
  protected readonly startsOpen = computed(() => {
    const { StartDate, FollowUpStatus: status, FollowerMemberId } = this.criteria();
    return { date: !!StartDate, status: status !== FollowUpStatus.All, responsible: !!FollowerMemberId };
  });
}
