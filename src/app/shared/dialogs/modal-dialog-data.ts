import { Type } from '@angular/core';
import { AppURLs } from '@app/core/constants/actions';

export type DialogOutlet = typeof AppURLs.modalOutlet | typeof AppURLs.extraModalOutlet;

/** What a page offers so that it can open as a routed dialog. */
export interface ModalPage {
  /** Gets the page's address with its query before the page initialises. */
  setUrl(url: string): void;
  /** An empty method; the dialog puts its own close here, which also clears the address. */
  closeDialog(): void;
  /** An empty method; the dialog puts a close here that leaves the address alone. */
  closeDialogWithoutChangeUrl?(): void;
}

export interface ModalDialogData {
  component: Type<ModalPage>;
  paramsUrl: string;
  closeOnClickOutSide: boolean;
  outlet: DialogOutlet;
}
