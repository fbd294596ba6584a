import { appInjector } from '../base/app-injector';
import { Layers } from '../layers/layers';

/** The topmost dialog, or the page when none is open: for what can't inject. */
export const usedNow = (): Element => appInjector.get(Layers).used;
