import { Routes } from '@angular/router';

/** Pages for those who work on the program; the development build replaces this file. */
export const developmentRoutes: Routes = [];
