import { Route } from '@angular/router';

/** One line for each page: its address, its title in the gallery, and its file. */
export const galleryPages: Route[] = [
  { path: '', pathMatch: 'full', redirectTo: 'look' },
  {
    path: 'look',
    title: 'Colours, type and buttons',
    loadComponent: () => import('./pages/look.gallery').then((file) => file.LookGallery),
  },
  { path: 'icons', title: 'Icons', loadComponent: () => import('./pages/icons.gallery').then((file) => file.IconsGallery) },
  {
    path: 'controls',
    title: 'Small controls',
    loadComponent: () => import('./pages/controls.gallery').then((file) => file.ControlsGallery),
  },
  {
    path: 'display',
    title: 'People, cards and files',
    loadComponent: () => import('./pages/display.gallery').then((file) => file.DisplayGallery),
  },
  {
    path: 'pickers',
    title: 'Lists, dates and numbers',
    loadComponent: () => import('./pages/pickers.gallery').then((file) => file.PickersGallery),
  },
  {
    path: 'fields',
    title: 'Fields of forms',
    loadComponent: () => import('./pages/fields.gallery').then((file) => file.FieldsGallery),
  },
  {
    path: 'files',
    title: 'Files and pictures',
    loadComponent: () => import('./pages/files.gallery').then((file) => file.FilesGallery),
  },
  {
    path: 'editor',
    title: 'Rich text',
    loadComponent: () => import('./pages/editor.gallery').then((file) => file.EditorGallery),
  },
  {
    path: 'links',
    title: 'Names, links and print',
    loadComponent: () => import('./pages/links.gallery').then((file) => file.LinksGallery),
  },
  { path: 'charts', title: 'Charts', loadComponent: () => import('./pages/charts.gallery').then((file) => file.ChartsGallery) },
  { path: 'report', title: 'Report', loadComponent: () => import('./pages/report.gallery').then((file) => file.ReportGallery) },
  { path: 'map', title: 'Map', loadComponent: () => import('./pages/map.gallery').then((file) => file.MapGallery) },
  { path: 'table', title: 'Table', loadComponent: () => import('./pages/table.gallery').then((file) => file.TableGallery) },
  {
    path: 'endless-list',
    title: 'Endless list',
    loadComponent: () => import('./pages/virtual-scroll.gallery').then((file) => file.VirtualScrollGallery),
  },
  { path: 'search', title: 'Search', loadComponent: () => import('./pages/search.gallery').then((file) => file.SearchGallery) },
  {
    path: 'dialogs',
    title: 'Dialogs',
    loadComponent: () => import('./pages/dialogs.gallery').then((file) => file.DialogsGallery),
  },
  {
    path: 'floating-action',
    title: 'Floating button',
    loadComponent: () => import('./pages/floating-action.gallery').then((file) => file.FloatingActionGallery),
  },
  {
    path: 'notifications',
    title: 'Messages and waiting',
    loadComponent: () => import('./pages/notifications.gallery').then((file) => file.NotificationsGallery),
  },
];
