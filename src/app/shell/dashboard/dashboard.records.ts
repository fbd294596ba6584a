import type { DashboardCard } from '@app/shared/dashboard-card/dashboard-card';

/** Whether a statistic card stands on the user's dashboard. */
export interface DashboardWidgetDto {
  /** The server's name of the card. */
  Widget: string | number;
  IsShown: boolean;
}

export interface DashboardWidgetVm {
  WidgetTitle: string;
  Model: DashboardWidgetDto;
  CardValue: DashboardCard;
}

/** Somebody whom the user is to look after. */
export interface DashboardFollowUpVm {
  Id: number;
  MemberId: number;
  MemberFullName: string;
  Date: string;
  /** Empty when only the day is set. */
  StartTimeString: string;
  MemberMobile: string;
}
