/*
 * Shows the nominated members of an election as cards, with tabs that narrow them by nomination
 * count. The parent hands in the whole list; the setter keeps it and derives the displayed list,
 * which the template draws. A press on a tab comes back through filterChange into filter, which
 * derives the displayed list again from the whole one. The section gets both lengths, the total
 * and the number shown.
 */
import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Election } from '@app/core/constants/limits';
import { KeyValue } from '@app/core/data/key-value';
import { TranslateService } from '@app/core/translate/translate.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import type { ElectionNomineeDto } from '../records/election';
import { ElectionMemberCardComponent } from './election-member-card.component';
import { ElectionSectionComponent } from './election-section.component';
import { TabsFilterComponent } from './tabs-filter.component';

enum NominationCountFilter {
  All = 1,
  LessThanMin = 2,
  MoreThanMin = 3,
}

const { All, LessThanMin, MoreThanMin } = NominationCountFilter;
const needed = Election.eligibleCandidatesMinNomination;

@Component({
  selector: 'pn-nominated-members',
  imports: [ElectionMemberCardComponent, ElectionSectionComponent, IconComponent, TabsFilterComponent, TranslatePipe],
  template: `<pn-election-section
    titleKey="elections.nominated"
    countKey="elections.nominees"
    [count]="allNominations.length"
    [shownCount]="displayedNominations.length"
    [isDataLoaded]="isDataLoaded"
    (download)="download.emit()"
  >
    <pn-tabs-filter [filterData]="filterData" [selectedFilter]="selectedFilter" (filterChange)="filter($event)" />
    @for (nominee of displayedNominations; track nominee.MemberId) {
      <pn-election-member-card
        [memberId]="nominee.MemberId"
        [name]="nominee.Name"
        [photoPath]="nominee.PhotoPath"
        [nominationCount]="nominee.NominationCount"
      />
    }
    <pn-icon figures class="large" [icon]="['empty-election', 'c']" />
    <span empty>{{ 'elections.noNominations' | translate }}</span>
  </pn-election-section>`,
  styles: '.large { font-size: 1.75em }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NominatedMembersComponent {
  @Input() isDataLoaded = false;
  @Output() readonly download = new EventEmitter<void>();

  protected allNominations: ElectionNomineeDto[] = [];
  protected displayedNominations: ElectionNomineeDto[] = [];
  protected selectedFilter = All;
  /**
   * Must stay above filterData, whose initializer already calls it: class fields are set in the
   * order in which they are written.
   */
  private readonly translate = inject(TranslateService);
  protected readonly filterData = [
    new KeyValue(All, this.translate.instant('common.all')),
    new KeyValue(LessThanMin, this.translate.instant('elections.lessThanNeededNominees', { count: needed })),
    new KeyValue(MoreThanMin, this.translate.instant('elections.moreThanNeededNominees', { count: needed })),
  ];

  /**
   * A null list counts as empty. A new list also puts the filter back to All, so a choice made for
   * the previous list doesn't hide anyone in this one.
   */
  @Input() set nominations(list: ElectionNomineeDto[] | null) {
    this.allNominations = list ?? [];
    this.filter(All);
  }

  /** Exactly the needed number counts as more, so that the two filters leave nobody out. */
  protected filter(choice: NominationCountFilter): void {
    this.selectedFilter = choice;
    // Sorts a nominee into one of the two groups and compares that with the choice. If 3 were
    // needed, a count of 2 would give LessThanMin, and 3 or 4 MoreThanMin.
    const isShown = ({ NominationCount }: ElectionNomineeDto) =>
      (NominationCount < needed ? LessThanMin : MoreThanMin) === choice;
    // All has to be handled apart, because isShown yields one of the other two values and would
    // match nobody. Filtering starts from the full list, so switching between tabs loses no one.
    this.displayedNominations = choice === All ? this.allNominations : this.allNominations.filter(isShown);
  }
}
