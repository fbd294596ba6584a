import { BaseUtility } from '../base/base-utility';

export class ControlsUtility extends BaseUtility {}
