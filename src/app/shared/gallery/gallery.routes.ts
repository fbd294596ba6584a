import { Routes } from '@angular/router';

/** The development build puts these in place of `core/start/development.routes.ts`. */
export const developmentRoutes: Routes = [
  {
    path: 'gallery',
    loadComponent: () => import('./gallery.component').then((file) => file.GalleryComponent),
    loadChildren: () => import('./gallery.pages').then((file) => file.galleryPages),
    data: { noPreload: true },
  },
];
