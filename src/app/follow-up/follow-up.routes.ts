import { Routes } from '@angular/router';
import { ListViewComponent } from './list/list-view.component';

export const followUpRoutes: Routes = ['', 'Index'].map((path) => ({ path, pathMatch: 'full', component: ListViewComponent }));
