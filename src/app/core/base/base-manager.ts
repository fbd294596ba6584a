import { memberDashboardUrl } from './base-component';
import { CommonHelpers } from './common-helpers';

/** The base of the managers that hold a screen's logic: they read and write the model of their view. */
export class BaseManager<View = any> extends CommonHelpers {
  constructor(
    readonly view: View,
    readonly className: string,
  ) {
    super();
  }

  GetMemberDashboardUrl(memberId: number | string): string {
    return memberDashboardUrl(memberId);
  }
}

export class BaseViewManager<View = any> extends BaseManager<View> {}
