import type { Type } from '@angular/core';
import type { MatDialog } from '@angular/material/dialog';
import { appInjector } from '@app/core/base/app-injector';
import { isOnlyLookedFor } from '@app/core/layers/layers';
import { TranslateService } from '@app/core/translate/translate.service';
import type { DialogService } from './dialog.service';
import type { ConfirmDialogConfig } from './dialog-configs';

/**
 * The dialogs' code, once it is there: the pages on which visits begin open without it. Whatever they share with others
 * finds it here.
 */
export const loadedDialogs: { kit?: Type<MatDialog>; service?: Type<DialogService> } = {};

/** Gives true only for the confirming button; any other way out is a refusal. */
export function askToConfirm(question: ConfirmDialogConfig, answer: (isConfirmed: boolean) => void): void {
  if (isOnlyLookedFor()) return;
  const ask = (service: Type<DialogService>) =>
    appInjector.get(service).openDefaultConfirmMsg(question, (isConfirmed) => answer(!!isConfirmed));
  if (loadedDialogs.service) return ask(loadedDialogs.service);
  import('./dialog.service').then(
    ({ DialogService }) => ask(DialogService),
    // Lost, perhaps for good after a newer version: the browser asks in its own way.
    () => answer(confirm(textOf(question))),
  );
}

function textOf({ msg, msgKey = 'dialog.confirmDialog.title' }: ConfirmDialogConfig): string {
  const markup = msg || appInjector.get(TranslateService).instant(msgKey);
  return new DOMParser().parseFromString(markup, 'text/html').body.textContent;
}
