import type { JsonActionResult } from '@app/core/data/json-action-result';

/** What the server found wrong with a form; the data layer leaves these texts to the form. */
export const formErrors = ({ Type, ResultData }: JsonActionResult): string[] => (Type === 'modelStateError' ? ResultData : []);
