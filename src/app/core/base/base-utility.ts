import { CommonHelpers } from './common-helpers';

/** The base of the utility classes. */
export class BaseUtility extends CommonHelpers {}
