import { BaseUtility } from '../base/base-utility';

export class NotificationsUtility extends BaseUtility {}
