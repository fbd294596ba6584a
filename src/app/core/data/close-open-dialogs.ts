import type { Injector } from '@angular/core';

/** Closes what lies over a page that is being left. The dialogs' own code loads only when it is needed. */
export async function closeOpenDialogs(injector: Injector): Promise<void> {
  const { ModalCommunication } = await import('@app/shared/dialogs/modal-communication');
  injector.get(ModalCommunication).checkIfModalOpenedAndCloseIt();
}
