import type { Type } from '@angular/core';
import type { MatDialog } from '@angular/material/dialog';
import { appInjector } from '@app/core/base/app-injector';
import { tellFailure } from '@app/core/data/failures';
import type { DialogService } from './dialog.service';
import type { ConfirmDialogConfig } from './dialog-configs';

/**
 * The dialogs' code, once it is there: the pages on which visits begin open without it. Whatever they share with others
 * finds it here.
 */
export const loadedDialogs: { kit?: Type<MatDialog>; service?: Type<DialogService> } = {};

/** Gives true only for the confirming button; any other way out is a refusal. */
export function askToConfirm(question: ConfirmDialogConfig, answer: (isConfirmed: boolean) => void): void {
  const ask = (service: Type<DialogService>) =>
    appInjector.get(service).openDefaultConfirmMsg(question, (isConfirmed) => answer(!!isConfirmed));
  if (loadedDialogs.service) return ask(loadedDialogs.service);
  import('./dialog.service').then(
    (file) => ask(file.DialogService),
    (failure) => {
      tellFailure(failure);
      answer(false);
    },
  );
}
