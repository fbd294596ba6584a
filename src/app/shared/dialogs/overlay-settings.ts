import { OVERLAY_DEFAULT_CONFIG, OverlayContainer, OverlayKeyboardDispatcher } from '@angular/cdk/overlay';
import { inject } from '@angular/core';
import { provideLate } from '@app/core/base/provide-late';
import { OverlayLayers } from './overlay-layers';
import { TabsOverlayContainer } from './tabs-overlay-container';

/*
 * What the kit's menus and lists follow everywhere, and its dialogs through `dialog-settings`. Each area that has any imports this file; the production build
 * names the one that forgot to. They open in the program's own container, not in the browser's top layer, so that toasts
 * and tabs can stand beside them.
 */
provideLate(OverlayContainer, () => inject(TabsOverlayContainer));
provideLate(OverlayKeyboardDispatcher, () => inject(OverlayLayers));
provideLate(OVERLAY_DEFAULT_CONFIG, () => ({ usePopover: false }));
