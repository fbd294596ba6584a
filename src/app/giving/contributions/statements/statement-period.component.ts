import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ContributionSearchType } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { PnDatePipe } from '@app/shared/pipes/date.pipes';
import { ContributionsEmailFilter } from '../records/enums';
import type { ContributionsFilterDto } from '../records/filters';

/**
 * From when to when the gifts count, and by what else they are filtered. In January, whoever means last year's statements
 * would otherwise send those of a few days, or of the one batch that they have just looked at.
 */
@Component({
  selector: 'pn-statement-period',
  imports: [PnDatePipe, TranslatePipe],
  template: `@if (filter().From || filter().To) {
      {{ filter().From | pnDate }} – {{ filter().To | pnDate }}
    } @else {
      {{ 'common.labelled' | translate: { label: 'common.Date' | translate, value: 'common.all' | translate } }}
    }
    @if (!filter().MemberId) {
      <div>
        @let label = narrowedBy() ? 'quickAttendancePage.modalFilterTitle' : 'contributions.contributors';
        @let value = narrowedBy() || ('usersSearchType.all' | translate);
        {{ 'common.labelled' | translate: { label: label | translate, value } }}
      </div>
    }`,
  host: { class: 'd-block fw-bold mb-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StatementPeriodComponent {
  readonly filter = input.required<ContributionsFilterDto>();

  private readonly translate = inject(TranslateService);

  protected readonly narrowedBy = computed(() => {
    const filter = this.filter();
    const names = filter.selectedMembers.map(({ MemberFullName }) => MemberFullName);
    if (filter.SearchText) names.push(`"${filter.SearchText}"`);
    const choices = {
      'membersPage.members': filter.SearchType === ContributionSearchType.People,
      'exportDialog.formatTypes.contacts': filter.SearchType === ContributionSearchType.Contact,
      'contributions.anonymous': filter.SearchType === ContributionSearchType.Anonymous,
      'contributions.fund': filter.Funds.length,
      'contributions.method': filter.Methods.length,
      'contributions.amount': filter.MinAmount || filter.MaxAmount,
      'contributions.batch': filter.Batches.length,
      'common.groups': filter.Groups.length,
      'common.hasEmail': filter.Email === ContributionsEmailFilter.HasEmail,
      'common.noEmail': filter.Email === ContributionsEmailFilter.DoNotEmail,
    };
    const texts = Object.entries(choices).flatMap(([key, isMade]) => (isMade ? this.translate.instant(key) : []));
    // Each name keeps its own direction, as in a `bdi`.
    return this.translate.listOf([...names.map((name) => `\u2068${name}\u2069`), ...texts]);
  });
}
