import { Observable, of, tap } from 'rxjs';
import type { ConfirmDialogConfig } from '../dialogs/dialog-configs';
import { askToConfirm } from '../dialogs/loaded-dialogs';
import { finishTyping } from './finish-typing';

const QUESTION = { msgKey: 'common.leavingWithoutSaveMsg', actionKey: 'dialog.ok', actionClass: 'btn-primary' };

/** The one question before something typed is lost, unless a screen has one of its own. */
export function askBeforeLoss(question: ConfirmDialogConfig = QUESTION): Observable<boolean> {
  return new Observable((answer) => {
    askToConfirm(question, (leaves) => {
      answer.next(leaves);
      answer.complete();
    });
  });
}

/**
 * Compares a page's form with a copy and asks before changes are lost. The page answers the leave guard with
 * `canDeactivate` and calls `saved` when its data has been loaded and after each save.
 */
export class UnsavedChanges {
  private copy: string;

  /** `read` gives the form's current value. */
  constructor(private readonly read: () => unknown) {
    this.copy = this.current();
  }

  get exist(): boolean {
    return this.current() !== this.copy;
  }

  saved(): void {
    this.copy = this.current();
  }

  /** Yields true when there is nothing to lose or the person leaves all the same. */
  canDeactivate(): Observable<boolean> {
    finishTyping();
    return this.exist ? askBeforeLoss().pipe(tap((leaves) => leaves && this.saved())) : of(true);
  }

  private current(): string {
    return JSON.stringify(this.read()) ?? '';
  }
}
