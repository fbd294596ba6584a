import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { Actions } from '@app/core/constants/actions';
import { ImportContributionService } from './records/import-contribution.service';
import type { ImportContributionsSummaryDto } from './records/import-records';
import { Figure, ImportFiguresComponent } from './wizard/import-figures.component';
import { ImportFindingsComponent } from './wizard/import-findings.component';
import { ImportWizard } from './wizard/import-wizard';
import { ImportWizardComponent } from './wizard/import-wizard.component';

@Component({
  imports: [ImportFiguresComponent, ImportFindingsComponent, ImportWizardComponent],
  template: `<pn-import-wizard [wizard]="wizard" [pointsToSettings]="true">
    @if (wizard.importSummary; as summary) {
      <div summary>
        <pn-import-figures [figures]="figuresOf(summary)" />
        <pn-import-findings headingKey="importContributions.warnings" [texts]="summary.Warnings" [isWarning]="true" />
        <pn-import-findings headingKey="importContributions.errors" [texts]="summary.Errors" />
      </div>
    }
  </pn-import-wizard>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ImportContributionComponent {
  private readonly service = inject(ImportContributionService);

  protected readonly wizard = new ImportWizard<ImportContributionsSummaryDto>(inject(DestroyRef), {
    titleKey: 'importContributions.importGiving',
    instructionsKey: 'importContributions.instructionsHeader',
    uploadActionUrl: Actions.Core.ImportContributions.uploadDataFileUrl,
    exportTemplate: () => this.service.exportTemplate(),
    getSummary: () => this.service.getImportContributionsSummary(),
    count: (summary) => summary.Contributions,
    import: () => this.service.import(),
  });

  protected figuresOf(summary: ImportContributionsSummaryDto): Figure[] {
    const figures: Figure[] = [
      ['contributions.contributions', summary.ContributionsAmount, summary.Contributions],
      ['common.theMembers', summary.People],
      ['importContributions.peopleContributions', summary.PeopleContributionsAmount, summary.PeopleContributions],
      ['importContacts.contacts', summary.Contacts],
      ['importContributions.contactsContributions', summary.ContactsContributionsAmount, summary.ContactsContributions],
      ['contributions.anonymous', summary.AnonymousContributors, summary.AnonymousAmount],
    ];
    if (summary.FundsToBeCreated) figures.push(['importContributions.newFunds', summary.FundsToBeCreated]);
    if (summary.NewContacts) figures.push(['importContributions.newContacts', summary.NewContacts]);
    return figures;
  }
}
