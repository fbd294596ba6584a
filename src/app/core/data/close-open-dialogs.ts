import type { Injector } from '@angular/core';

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
