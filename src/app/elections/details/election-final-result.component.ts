import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Election } from '@app/core/constants/limits';
import { PnDatePipe } from '@app/shared/pipes/date.pipes';
import { BoardFigureComponent } from '../board-figure.component';
import type { ElectionNomineeDto } from '../records/election';
import { tiedVotes } from '../tied-votes';
import { ElectionMemberCardComponent } from './election-member-card.component';
import { ElectionSectionComponent } from './election-section.component';

@Component({
  selector: 'pn-election-result',
  imports: [BoardFigureComponent, ElectionMemberCardComponent, ElectionSectionComponent, PnDatePipe, TranslatePipe],
  template: `<pn-election-section
    titleKey="elections.finalResult"
    countKey="elections.boardMembers"
    [count]="boardMembers?.length ?? 0"
    [outOf]="seats"
    [shownCount]="boardMembers?.length ?? 0"
    [isDataLoaded]="isDataLoaded"
    (download)="download.emit()"
  >
    @let tied = tiedVotes(boardMembers);
    @for (member of boardMembers; track member.MemberId) {
      <pn-election-member-card
        [memberId]="member.MemberId"
        [name]="member.Name"
        [photoPath]="member.PhotoPath"
        [votesCount]="member.NominationCount"
        [isTied]="member.NominationCount === tied"
      />
    }
    <pn-board-figure figures />
    <span empty
      >{{ 'elections.resultsDisplayedDate' | translate }} <strong>{{ resultDate | pnDate }}</strong></span
    >
  </pn-election-section>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ElectionFinalResultComponent {
  @Input() isDataLoaded = false;
  @Input() resultDate?: string;
  @Input() boardMembers?: ElectionNomineeDto[] | null;
  @Output() readonly download = new EventEmitter<void>();

  protected readonly tiedVotes = tiedVotes;
  protected readonly seats = Election.eligibleCandidatesMinNomination;
}
