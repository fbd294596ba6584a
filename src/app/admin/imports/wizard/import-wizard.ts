import type { DestroyRef } from '@angular/core';
import type { Observable } from 'rxjs';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ImportStep } from '../records/import-records';

/** What one import has differently from the others. */
export interface ImportKind<Summary> {
  titleKey: string;
  instructionsKey: string;
  uploadActionUrl: string;
  exportTemplate(): void;
  getSummary(): Observable<Summary | null>;
  /** How many records the import would store. */
  count(summary: Summary): number;
  import(): Observable<JsonActionResult<unknown>>;
}

/** The way from the template to the import. It only goes forward; the service keeps the file in between. */
export class ImportWizard<Summary> {
  readonly requests: ScreenRequests;
  step = ImportStep.Export;
  fileUploaded = false;
  importSummary: Summary | null = null;
  isSummaryMissing = false;

  constructor(
    screen: DestroyRef,
    readonly kind: ImportKind<Summary>,
  ) {
    this.requests = new ScreenRequests(screen);
  }

  get canImport(): boolean {
    return !this.requests.isSaving && (!this.importSummary || this.kind.count(this.importSummary) !== 0);
  }

  nextFromExportTemplate(): void {
    this.step = ImportStep.Upload;
  }

  nextFromUploadDataFileSection(): void {
    this.step = ImportStep.Import;
    this.loadSummary();
  }

  loadSummary(): void {
    const show = (summary: Summary | null = null) => {
      this.importSummary = summary;
      this.isSummaryMissing = !summary;
    };
    this.requests.load(this.kind.getSummary(), show, show);
  }

  import(): void {
    this.requests.save(this.kind.import());
  }
}
