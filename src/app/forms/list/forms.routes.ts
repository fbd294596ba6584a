/*
 * Serves the list of forms and, as its child, the submissions of the form whose id is in the path;
 * `FormsGuard` stands before both.
 */
import type { Routes } from '@angular/router';
import { FormsGuard } from '@app/core/guards/forms.guard';
import { ListSubmissionsComponent } from '../submissions/list-submissions.component';
import { ListFormComponent } from './list-form.component';

export const formsRoutes: Routes = [
  {
    path: '',
    component: ListFormComponent,
    canActivate: [FormsGuard],
    children: [{ path: ':id', component: ListSubmissionsComponent, canActivate: [FormsGuard] }],
  },
];
