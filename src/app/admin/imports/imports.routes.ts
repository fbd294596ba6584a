import { Routes } from '@angular/router';
import { ImportAttendanceComponent } from './import-attendance.component';
import { ImportContributionComponent } from './import-contribution.component';
import { ImportEnvelopesComponent } from './import-envelopes.component';

export const importRoutes: Routes = [
  { path: 'Attendance', component: ImportAttendanceComponent },
  { path: 'Contributions', component: ImportContributionComponent },
  { path: 'Envelopes', component: ImportEnvelopesComponent },
  {
    path: 'contacts',
    loadComponent: () => import('./contacts/import-contacts.component').then((file) => file.ImportContactsComponent),
  },
];
