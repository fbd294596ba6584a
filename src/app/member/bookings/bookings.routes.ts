import { Routes } from '@angular/router';
import { provideEffects } from '@ngrx/effects';
import { provideState } from '@ngrx/store';
import { BookingsComponent } from './bookings.component';
import { BookingsEffects } from './bookings.effects';
import { bookingsFeature } from './bookings.state';

export const bookingsRoutes: Routes = [
  { path: '', component: BookingsComponent, providers: [provideState(bookingsFeature), provideEffects(BookingsEffects)] },
];
