import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { BoardFigureComponent } from '../board-figure.component';
import type { FinalResultVm } from '../records/member-election';
import { tiedVotes } from '../tied-votes';
import { MemberElectionPage } from './member-election-page';
import { PersonCardComponent } from './person-card.component';

@Component({
  imports: [BoardFigureComponent, PageHeaderComponent, PersonCardComponent, TranslatePipe],
  template: `<pn-page-header key="elections.electionResult" />
    <div class="lead">
      <div class="figures"><pn-board-figure /></div>
      <h2>{{ 'elections.electedCandidates' | translate }}</h2>
    </div>
    <div class="cards">
      @let tied = tiedVotes(finalResultVm?.ElectedPersons);
      @for (person of finalResultVm?.ElectedPersons; track person) {
        <pn-election-person-card [name]="person.Name" [photo]="person.PhotoPath">
          <span class="note">{{ 'elections.votes' | translate: { count: person.NominationCount } }}</span>
          @if (person.NominationCount === tied) {
            <span class="note">{{ 'elections.tied' | translate }}</span>
          }
        </pn-election-person-card>
      }
    </div>`,
  styleUrl: './member-pages.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ElectionResultComponent extends MemberElectionPage {
  protected readonly tiedVotes = tiedVotes;
  protected finalResultVm: FinalResultVm | null = null;

  protected load(): void {
    this.requests.load(this.service.getFinalResult(this.electionChurchId), (result) => (this.finalResultVm = result));
  }
}
