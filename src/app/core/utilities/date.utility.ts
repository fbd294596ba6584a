import { BaseUtility } from '../base/base-utility';

export class DateUtility extends BaseUtility {}
