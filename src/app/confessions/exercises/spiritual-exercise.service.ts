/*
 * Reads spiritual exercises, page by page for the list and as a file for the export, under the
 * same page address that AddExerciseService writes to.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { GridDataSource } from '@app/shared/table/table-records';
import type { SpiritualExerciseDto, SpiritualExerciseFilterDto } from '../records/confession-records';

@Injectable({ providedIn: 'root' })
export class SpiritualExerciseService extends BaseApiService {
  constructor() {
    super('SpiritualExerciseService', Actions.Confession.SpiritualExercise.pageUrl);
  }

  /** Without the overlay: it is asked at every key of the search. */
  getSpiritualExerciseList(filter: SpiritualExerciseFilterDto): Observable<GridDataSource<SpiritualExerciseDto> | null> {
    // The spread passes a fresh plain object, so the request does not hold the caller's own
    // filter.
    return this.getResultData('List', { ...filter }, { displayBlockUI: false });
  }

  /**
   * Only the search text goes along, without page or page size.
   */
  exportSpiritualExercise(searchText: string): void {
    this.donwloadFile('ExportSpiritualExercise', { searchText });
  }
}
