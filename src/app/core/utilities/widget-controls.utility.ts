import { BaseUtility } from '../base/base-utility';

export class WidgetControlsUtility extends BaseUtility {}
