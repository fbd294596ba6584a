import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { ElectionStagesComponent } from '@app/elections/screens';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnDatePipe } from '@app/shared/pipes';
import { electionStage } from './election-stage';
import type { HomeElection } from './home.state';

/** Where an election stands, and what the member can do in it today. */
@Component({
  selector: 'pn-member-election-card',
  imports: [ElectionStagesComponent, IconComponent, PnDatePipe, TranslatePipe],
  templateUrl: './member-election-card.component.html',
  styleUrl: './election-card.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MemberElectionCardComponent {
  readonly election = input.required<HomeElection>();
  protected readonly stage = computed(() => electionStage(this.election(), new Date()));
  protected readonly pages = Actions.Elections;
  private readonly navigation = inject(PnNavigation);

  protected open(page: string): void {
    void this.navigation.navigateByUrl(`${page}/${this.election().ElectionChurchId}`);
  }
}
