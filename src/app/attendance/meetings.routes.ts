import type { Routes } from '@angular/router';
import { provideEffects } from '@ngrx/effects';
import { provideState } from '@ngrx/store';
import { attendanceFeature } from './live/attendance.store';
import { CheckInTrackingEffects } from './live/check-in-tracking.effects';

export const meetingsRoutes: Routes = [
  { path: 'Schedule', pathMatch: 'full', redirectTo: '/Core/Event' },
  { path: 'Dashboard', pathMatch: 'full', redirectTo: '/Core/Dashboard' },
  {
    path: 'Schedule/QuickAttendance/:id',
    providers: [provideState(attendanceFeature), provideEffects(CheckInTrackingEffects)],
    loadComponent: () => import('./door/list-members.component').then((file) => file.ListMembersComponent),
  },
];
