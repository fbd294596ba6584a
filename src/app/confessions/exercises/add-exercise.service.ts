/*
 * Sends the create, rename and delete requests for spiritual exercises, all under the same page
 * address, and hands the caller an observable of the result.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { BaseApiService, type RequestOptions } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { SpiritualExerciseDto } from '../records/confession-records';

@Injectable({ providedIn: 'root' })
export class AddExerciseService extends BaseApiService {
  constructor() {
    super('AddExerciseService', Actions.Confession.SpiritualExercise.pageUrl);
  }

  /**
   * Only here can the caller pass request options; updates and deletes run with the defaults of
   * postResult.
   */
  addSpiritualExercise(exercise: Pick<SpiritualExerciseDto, 'Exercise'>, options?: RequestOptions): Observable<JsonActionResult> {
    return this.postResult('Create', exercise, options);
  }

  updateSpiritualExercise(exercise: SpiritualExerciseDto): Observable<JsonActionResult> {
    return this.postResult('Update', exercise);
  }

  /**
   * The bare id is the payload, where the other two methods pass an object.
   */
  removeSpiritualExercise(id: number): Observable<JsonActionResult> {
    return this.postResult('Delete', id);
  }
}
