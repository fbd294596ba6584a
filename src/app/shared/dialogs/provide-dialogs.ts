import { OVERLAY_DEFAULT_CONFIG, OverlayContainer, OverlayKeyboardDispatcher } from '@angular/cdk/overlay';
import { EnvironmentProviders, makeEnvironmentProviders } from '@angular/core';
import { OverlayLayers } from './overlay-layers';
import { TabsOverlayContainer } from './tabs-overlay-container';

/** Dialogs open in the program's own container, not in the browser's top layer, so that toasts and tabs can stand beside them. */
export function provideDialogs(): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: OverlayContainer, useClass: TabsOverlayContainer },
    { provide: OverlayKeyboardDispatcher, useClass: OverlayLayers },
    { provide: OVERLAY_DEFAULT_CONFIG, useValue: { usePopover: false } },
  ]);
}
