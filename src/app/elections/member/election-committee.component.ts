import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import type { ElectionCommitteeMemberDto } from '../records/member-election';
import { MemberElectionPage } from './member-election-page';
import { PersonCardComponent } from './person-card.component';

@Component({
  selector: 'pn-election-committee',
  imports: [IconComponent, PageHeaderComponent, PersonCardComponent, TranslatePipe],
  template: `<pn-page-header key="elections.electionCommittee" />
    @if (committees) {
      <div class="lead">
        <div class="figures"><pn-icon [icon]="['committee-table', 'c']" /></div>
        <h2>{{ 'elections.listCommitteesDesc' | translate }}</h2>
      </div>
      <div class="cards">
        @for (member of committees; track member) {
          <pn-election-person-card [name]="member.FullName" [photo]="member.PhotoUrl">
            <span class="note">
              @if (member.Mobile) {
                <a dir="ltr" [href]="'tel:' + member.Mobile">{{ member.Mobile }}</a>
              }
            </span>
          </pn-election-person-card>
        }
      </div>
    }`,
  styleUrl: './member-pages.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ElectionCommitteeComponent extends MemberElectionPage {
  protected committees: ElectionCommitteeMemberDto[] | null = null;

  protected load(): void {
    this.requests.load(this.service.getElectionCommittees(this.electionChurchId), (list) => (this.committees = list));
  }
}
