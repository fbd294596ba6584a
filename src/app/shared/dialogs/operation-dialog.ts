import { DestroyRef, Directive, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { defer, finalize, type Observable } from 'rxjs';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { type SaveOptions, ScreenRequests } from '../requests/screen-requests';

/**
 * The base of dialogs in which a person says how something is to be done. Whatever opened the dialog gets the service's
 * answer when it closes; a refusal leaves it open as it was filled in.
 */
@Directive()
export abstract class OperationDialog<Data> {
  protected readonly data = inject<Data>(MAT_DIALOG_DATA);
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly dialog = inject<MatDialogRef<unknown>>(MatDialogRef);

  closeDialog(result?: unknown): void {
    this.dialog.close(result);
  }

  protected perform<Answer>(
    operation: Observable<JsonActionResult<Answer>>,
    done = (answer: JsonActionResult<Answer>) => this.closeDialog(answer),
    options?: SaveOptions,
  ): void {
    // Escape and the backdrop don't close the dialog meanwhile: whatever opened it must hear the answer.
    const keptOpen = defer(() => {
      const { disableClose } = this.dialog;
      this.dialog.disableClose = true;
      return operation.pipe(finalize(() => (this.dialog.disableClose = disableClose)));
    });
    this.requests.save(keptOpen, done, options);
  }
}
