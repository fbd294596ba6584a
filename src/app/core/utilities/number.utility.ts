import { BaseUtility } from '../base/base-utility';

export class NumberUtility extends BaseUtility {}
