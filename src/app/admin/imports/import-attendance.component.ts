import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { leadsToUnfinishedField } from '@app/shared/requests/unfinished-fields';
import { ImportAttendanceService } from './records/import-attendance.service';
import type { ImportAttendanceSummaryDto, ImportEventDto } from './records/import-records';
import { ImportFindingsComponent } from './wizard/import-findings.component';
import { ImportWizard } from './wizard/import-wizard';
import { ImportWizardComponent } from './wizard/import-wizard.component';

@Component({
  imports: [
    DateRangeComponent,
    FieldLabelComponent,
    FormsModule,
    ImportFindingsComponent,
    ImportWizardComponent,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './import-attendance.component.html',
  styles: `
    .days li {
      padding: var(--space-1) var(--space-2);
      border-radius: var(--corner-s);
      background: var(--surface-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ImportAttendanceComponent implements OnInit {
  private readonly service = inject(ImportAttendanceService);

  protected readonly noteKeys = [
    'importAttendance.step1',
    'importAttendance.step2',
    'importAttendance.step3',
    'importAttendance.step4',
  ];
  protected eventsList: ImportEventDto[] = [];
  protected readonly exportDto: { EventId?: number; From?: string | null; To?: string | null } = {};
  /** What is missing is marked from the first try to download on. */
  protected marksMissing = false;

  protected readonly wizard = new ImportWizard<ImportAttendanceSummaryDto>(inject(DestroyRef), {
    titleKey: 'importAttendance.importAttendance',
    instructionsKey: 'importAttendance.instructionsHeader',
    uploadActionUrl: Actions.Meeting.ImportAttendance.uploadDataFileUrl,
    exportTemplate: () => this.exportTemplate(),
    getSummary: () => this.service.getImportAttendanceSummary(),
    count: (summary) => summary.CountOfRecords,
    import: () => this.service.import(),
  });

  protected get selectedEvent(): ImportEventDto | undefined {
    return this.eventsList.find(({ Id }) => Number(Id) === Number(this.exportDto.EventId));
  }

  ngOnInit(): void {
    this.wizard.requests.load(this.service.listAllEvents(), (events) => {
      this.eventsList = events ?? [];
      // Whoever comes back with the filled file would take the first event for theirs.
      if (events?.length === 1) this.exportDto.EventId = events[0].Id;
    });
  }

  private exportTemplate(): void {
    const { EventId, From = null, To = null } = this.exportDto;
    const isFilterValid = !!EventId && (!this.selectedEvent?.IsRecurrence || (!!From && !!To));
    this.marksMissing = !isFilterValid;
    if (isFilterValid && !leadsToUnfinishedField())
      this.service.exportTemplate({ EventId, From, To, Gender: 0, GroupId: 0, SearchText: null });
  }
}
