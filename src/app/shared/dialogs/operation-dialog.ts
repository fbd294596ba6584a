import { Directive, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { finalize, type Observable } from 'rxjs';
import { BaseDialogComponent } from '@app/core/base/base-dialog-component';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { showFailure } from '@app/core/data/show-failure';

/**
 * The base of dialogs in which a person says how something is to be done. Whatever opened the dialog gets the service's
 * answer when it closes; a refusal leaves it open as it was filled in.
 */
@Directive()
export abstract class OperationDialog<Data> extends BaseDialogComponent {
  protected readonly data = inject<Data>(MAT_DIALOG_DATA);
  private readonly dialog = inject<MatDialogRef<unknown>>(MatDialogRef);

  constructor(className: string) {
    super(className);
  }

  closeDialog(result?: unknown): void {
    this.dialog.close(result);
  }

  protected perform(
    operation: Observable<JsonActionResult>,
    done = (answer: JsonActionResult) => this.closeDialog(answer),
  ): void {
    const { disableClose } = this.dialog;
    // Whatever opened the dialog must hear the answer.
    this.dialog.disableClose = true;
    operation.pipe(finalize(() => (this.dialog.disableClose = disableClose))).subscribe({
      next: (answer) => {
        if (answer.Type === 'success' || answer.Type === 'attention') done(answer);
      },
      ...showFailure,
    });
  }
}
