import { Routes } from '@angular/router';
import { MemberDirectoryComponent } from './member-directory.component';

const profile = () => import('./member-directory-profile.component').then((file) => file.MemberDirectoryProfileComponent);

export const directoryRoutes: Routes = [
  { path: '', component: MemberDirectoryComponent, children: [{ path: ':memberId', loadComponent: profile }] },
];
