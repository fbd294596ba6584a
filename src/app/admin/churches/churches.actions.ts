import { createAction, props } from '@ngrx/store';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { DioceseChurchDto, DioceseChurches, SubChurchDto } from '../records/church';

export const ChurchesActions = {
  fetch: createAction('[Fetch_Churches] Fetch Churches Data'),
  list: createAction('[List_Churches] List Churches Data', props<{ payload: DioceseChurches }>()),
  /** `opened` is the church as its form showed it at first. */
  save: createAction('[UpdateChurch] Add Update Sub Church', props<{ payload: SubChurchDto; opened: SubChurchDto }>()),
  /** The service has answered, be it with a refusal. */
  saved: createAction(
    '[UpdateChurchSuccessfully] Add Update Sub Church Successfully',
    props<{ payload: JsonActionResult<DioceseChurchDto> }>(),
  ),
  saveUnanswered: createAction('[UpdateChurchFailed] Add Update Sub Church Failed'),
  delete: createAction('[DeleteChurch] Delete Church', props<{ payload: string }>()),
  /** `ResultData` is the church's scrambled id. */
  deleted: createAction('[DeleteChurchSuccessfully] Delete Church Successfully', props<{ payload: JsonActionResult<string> }>()),
};
