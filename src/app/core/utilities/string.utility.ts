import { BaseUtility } from '../base/base-utility';

export class StringUtility extends BaseUtility {}
