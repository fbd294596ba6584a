import { Routes } from '@angular/router';
import { provideEffects } from '@ngrx/effects';
import { provideState } from '@ngrx/store';
import { PageComponent } from './page.component';
import { PageEffects } from './page.effects';
import { pagesFeature } from './page.state';

/** Mounted in the member area and on the public site. */
export const pageRoutes: Routes = [
  { path: ':id', component: PageComponent, providers: [provideState(pagesFeature), provideEffects(PageEffects)] },
];
