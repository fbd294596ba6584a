export type { DashboardTabLabel } from './dashboard-tabs';
export type { OpenDashboard } from './open-dashboard';
