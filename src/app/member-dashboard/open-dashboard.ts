import type { MemberModel } from '@app/people';
import type { DashboardTabLabel } from './dashboard-tabs';

/** What other screens get from `opened$` and `dataLoaded$` of the group `memberDashboard` of `EventEmitterService`. */
export interface OpenDashboard {
  /** `member.Id` is 0 until the person has arrived. */
  readonly model: { readonly member: MemberModel };
  readonly isClosed: boolean;
  /** Selects the details when the user has no tab of this label. */
  openTab(label: DashboardTabLabel): void;
  closeDialog(): void;
}
