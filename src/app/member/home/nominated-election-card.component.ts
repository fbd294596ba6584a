import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import type { MemberElectionsVm } from '@app/elections';

/** The elections for which others have nominated the member. */
@Component({
  selector: 'pn-nominated-election-card',
  imports: [TranslatePipe],
  template: `
    @for (nomination of nominations(); track nomination.ElectionChurchId) {
      <section class="pn-card">
        <h3>{{ 'elections.youNominated' | translate }}</h3>
        <p>
          <span class="soft">{{ 'elections.youNominatedFor' | translate }}</span>&ngsp;<b>{{ nomination.ElectionName }}</b>
        </p>
        <button
          type="button"
          class="btn btn-primary"
          (click)="navigation.navigateByUrl(page + '/' + nomination.ElectionChurchId)"
        >
          {{ 'elections.viewDetails' | translate }}
        </button>
      </section>
    }
  `,
  styleUrl: './election-card.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NominatedElectionCardComponent {
  readonly nominations = input<MemberElectionsVm['Nominations'] | null>();
  protected readonly navigation = inject(PnNavigation);
  protected readonly page = Actions.Elections.vetNominationFullUrl;
}
