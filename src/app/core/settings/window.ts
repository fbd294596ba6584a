import { InjectionToken } from '@angular/core';

/** The browser's window, injected so that another one can stand in for it. */
export const WINDOW = new InjectionToken<Window & typeof globalThis>('WINDOW', {
  providedIn: 'root',
  factory: () => window,
});
