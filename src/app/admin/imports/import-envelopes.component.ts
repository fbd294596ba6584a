import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { Actions } from '@app/core/constants/actions';
import { ImportEnvelopesService } from './records/import-envelopes.service';
import type { ImportEnvelopesSummaryDto } from './records/import-records';
import { ImportFiguresComponent } from './wizard/import-figures.component';
import { ImportFindingsComponent } from './wizard/import-findings.component';
import { ImportWizard } from './wizard/import-wizard';
import { ImportWizardComponent } from './wizard/import-wizard.component';

@Component({
  imports: [ImportFiguresComponent, ImportFindingsComponent, ImportWizardComponent],
  template: `<pn-import-wizard [wizard]="wizard" [pointsToSettings]="true">
    @if (wizard.importSummary; as summary) {
      <div summary>
        <pn-import-figures
          [figures]="[
            ['importEnvelopesPage.totalRecords', summary.TotalRecords],
            ['importEnvelopesPage.totalEnvelopes', summary.Envelopes],
          ]"
        />
        <pn-import-findings headingKey="importContributions.errors" [texts]="summary.Errors" />
      </div>
    }
  </pn-import-wizard>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ImportEnvelopesComponent {
  private readonly service = inject(ImportEnvelopesService);

  protected readonly wizard = new ImportWizard<ImportEnvelopesSummaryDto>(inject(DestroyRef), {
    titleKey: 'importEnvelopesPage.importEnvelopes',
    instructionsKey: 'importEnvelopesPage.instructionsHeader',
    uploadActionUrl: Actions.Core.ImportEnvelopes.uploadDataFileUrl,
    exportTemplate: () => this.service.exportTemplate(),
    getSummary: () => this.service.getImportEnvelopesSummary(),
    count: (summary) => summary.Envelopes,
    import: () => this.service.import(),
  });
}
