import { memberDashboardUrl } from './base-component';

/** The base of the managers that hold a screen's logic: they read and write the model of their view. */
export class BaseManager<View = any> {
  constructor(readonly view: View) {}

  GetMemberDashboardUrl(memberId: number | string): string {
    return memberDashboardUrl(memberId);
  }
}

export class BaseViewManager<View = any> extends BaseManager<View> {}
