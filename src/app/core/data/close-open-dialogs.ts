import type { Injector } from '@angular/core';
import { Router } from '@angular/router';
import { Layers } from '../layers/layers';

/** Closes what lies over a page that is being left. The dialogs' own code loads only when it is needed. */
export async function closeOpenDialogs(injector: Injector): Promise<void> {
  const { ModalCommunication } = await import('@app/shared/dialogs/modal-communication');
  injector.get(ModalCommunication).checkIfModalOpenedAndCloseIt();
}

/** Also those without an address, and with whatever was typed in them: the person they belong to has gone. */
export async function closeEveryDialog(injector: Injector): Promise<void> {
  const { loadedDialogs } = await import('@app/shared/dialogs/loaded-dialogs');
  if (loadedDialogs.kit) injector.get(loadedDialogs.kit).closeAll();
}

/**
 * For what leads to a page from outside the program: an open dialog would cover that page. At the very address that is open
 * it stays: it may be what the address shows, such as a notification's text.
 */
export function leaveDialogs(injector: Injector, url: string, goOn: () => void): void {
  if (injector.get(Router).url.endsWith(url)) goOn();
  else injector.get(Layers).askFirst(() => void closeEveryDialog(injector).then(goOn));
}
