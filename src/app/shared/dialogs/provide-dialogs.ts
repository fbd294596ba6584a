import { OVERLAY_DEFAULT_CONFIG, OverlayContainer } from '@angular/cdk/overlay';
import { EnvironmentProviders, makeEnvironmentProviders } from '@angular/core';
import { TabsOverlayContainer } from './tabs-overlay-container';

/** Dialogs open in the program's own container, not in the browser's top layer, so that toasts and tabs can stand beside them. */
export function provideDialogs(): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: OverlayContainer, useClass: TabsOverlayContainer },
    { provide: OVERLAY_DEFAULT_CONFIG, useValue: { usePopover: false } },
  ]);
}
