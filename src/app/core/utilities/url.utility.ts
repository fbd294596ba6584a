import { BaseUtility } from '../base/base-utility';

export class UrlUtility extends BaseUtility {}
