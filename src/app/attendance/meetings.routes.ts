import type { Routes } from '@angular/router';
import { provideEffects } from '@ngrx/effects';
import { provideState } from '@ngrx/store';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';
import { attendanceFeature } from './live/attendance.store';
import { CheckInTrackingEffects } from './live/check-in-tracking.effects';

export const meetingsRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: '/Core/Event' },
  { path: 'Schedule', pathMatch: 'full', redirectTo: '/Core/Event' },
  { path: 'Dashboard', pathMatch: 'full', redirectTo: '/Core/Dashboard' },
  {
    path: 'Schedule/QuickAttendance/:id',
    data: { isNewPerRecord: true },
    canDeactivate: [CanDeactivateGuard],
    providers: [provideState(attendanceFeature), provideEffects(CheckInTrackingEffects)],
    loadComponent: () => import('./door/list-members.component').then((file) => file.ListMembersComponent),
  },
  {
    path: 'Report/CheckIn',
    loadComponent: () => import('./reports/check-in-report.component').then((file) => file.CheckInReportComponent),
  },
  { path: 'Report/Session', loadComponent: () => import('./reports/session.component').then((file) => file.SessionComponent) },
  {
    path: 'Report/AttendanceRate',
    loadComponent: () => import('./reports/attendance-rate.component').then((file) => file.AttendanceRateComponent),
  },
  {
    path: 'Report/Recurring/:id',
    data: { isNewPerRecord: true },
    loadComponent: () => import('./reports/recurring-report.component').then((file) => file.RecurringReportComponent),
  },
  {
    path: 'Report/Instance/:id',
    data: { isNewPerRecord: true },
    loadComponent: () => import('./reports/instance-report.component').then((file) => file.InstanceReportComponent),
  },
];
