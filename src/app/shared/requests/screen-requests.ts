import type { DestroyRef } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize, type Observable, type Subscription } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { tellFailure } from '@app/core/data/failures';
import { fieldErrorsOf, isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import { Layers } from '@app/core/layers/layers';
import { noteDropped } from '@app/core/layers/note-dropped';
import { Globals } from '@app/core/state/globals';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { usedNow } from '@app/core/utilities/used-now';
import type { ConfirmDialogConfig } from '../dialogs/dialog-configs';
import { askToConfirm } from '../dialogs/loaded-dialogs';
import { typedTextIsSaved } from '../guards/typed-text';
import { LostAnswers, noticeIn } from './lost-answers';
import { isSaveHeldUp } from './unfinished-fields';

export interface SaveOptions {
  /** For a form that shows the service's complaints itself; otherwise they come as a toast. Empty for other refusals. */
  fieldErrors?: (errors: string[]) => void;
  /** Runs after a refusal and after a request that got no answer, for example to put a switch back. */
  notSaved?: () => void;
  /** Not for what stands in the form, but a row's switch or `pn-entry-rows`: other saves may run, and typed text stays unsaved. */
  alongside?: boolean;
  /**
   * What the page or dialog says when no answer came, in place of a warning that this may be stored already. Visitors can't
   * look, and are asked to try again. A change sent `alongside` can be made again without harm: a toast is enough.
   */
  unanswered?: string;
}

/** The question before a deletion, where a screen has no words of its own. */
export const ARE_YOU_SURE: ConfirmDialogConfig = { msgKey: 'dialog.confirmDialog.contentMsg' };

const textWithoutAnswer = () => (appInjector.get(Globals).currentUserSettingsVm ? 'common.mayBeSaved' : 'common.requestFailed');

/**
 * How a screen or its manager loads, saves and listens. Failures are shown to the user, and no callback runs once
 * the screen is gone.
 */
export class ScreenRequests {
  private readonly running = new Set<unknown>();

  constructor(private readonly screen: DestroyRef) {}

  private get lost(): LostAnswers {
    return appInjector.get(LostAnswers);
  }

  /** For `[disabled]` of the Save button. */
  get isSaving(): boolean {
    return this.running.size > 0;
  }

  /**
   * Reads what the screen shows. When that fails, the page or the dialog says so and offers another try, which is made
   * by itself once the connection is back. `failed` runs after every try in vain, for example to end a spinner.
   */
  load<Answer>(request: Observable<Answer>, loaded: (answer: Answer) => void, failed?: () => void): Subscription {
    return this.ask(this.lost.untilAnswered(request, { failed }), loaded, failed);
  }

  /**
   * Reads the record that a dialog is about. Until it is there, the dialog shows nothing else: an empty form in place of
   * the record would invite to fill it in.
   */
  loadRecord<Answer>(request: Observable<Answer>, loaded: (answer: Answer) => void): Subscription {
    return this.ask(this.lost.untilAnswered(request, { isWhole: true }), loaded);
  }

  /**
   * Asks for what a press or a typed text wants at this moment, and would no longer want later. A failure is told once;
   * then `failed` runs.
   */
  ask<Answer>(request: Observable<Answer>, answered: (answer: Answer) => void, failed?: () => void): Subscription {
    return request.pipe(takeUntilDestroyed(this.screen)).subscribe({
      next: answered,
      error: (failure) => {
        tellFailure(failure);
        failed?.();
      },
    });
  }

  /** Follows announcements or another stream for as long as the screen lives. */
  listen<Value>(stream: Observable<Value>, heard: (value: Value) => void): Subscription {
    return stream.pipe(takeUntilDestroyed(this.screen)).subscribe(heard);
  }

  /**
   * Sends a change and goes on only when the service accepted it. A second press while it runs does nothing, nor does one
   * while a field holds a text that can't be taken over: the person is led there.
   * Leaving the screen doesn't cut the request off, so the user still learns how it ended. When `accepted` leads to
   * another page, it gives the promise that ends with that, and the screen stays busy so long.
   */
  save<Data>(
    request: Observable<JsonActionResult<Data>>,
    accepted: (answer: JsonActionResult<Data>) => unknown = () => {},
    { fieldErrors, notSaved, alongside, unanswered = alongside ? '' : textWithoutAnswer() }: SaveOptions = {},
  ): void {
    if (!alongside && this.isSaving) return noteDropped('save', 'the one before is still on its way');
    if (!alongside && isSaveHeldUp()) return notSaved?.();
    const save = Symbol();
    const release = () => this.running.delete(save);
    this.running.add(save);
    // What opens above it while the change is on its way has no part in it.
    const place = usedNow();
    if (!alongside) new NotificationsUtility().clearFailures();
    fieldErrors?.([]);
    request.pipe(finalize(release)).subscribe({
      next: (answer) => {
        // Released first, since `accepted` may start the next save.
        release();
        const errors = fieldErrorsOf(answer);
        if (fieldErrors && !this.screen.destroyed) fieldErrors(errors);
        else if (errors.length) new NotificationsUtility().showMessage(errors.join(' '), 'error');
        if (this.screen.destroyed) return;
        const notice = noticeIn(place)!;
        // Who was asked to try again has done so, and reads what the service says now.
        if (!alongside && (isAccepted(answer) || this.lost.saves.get(notice) === 'common.requestFailed'))
          this.lost.saves.delete(notice);
        if (!isAccepted(answer)) return notSaved?.();
        if (!alongside) {
          typedTextIsSaved(place);
          appInjector.get(Layers).closeQuestions(place);
        }
        const leaving = accepted(answer);
        if (!(leaving instanceof Promise)) return;
        this.running.add(leaving);
        void leaving.finally(() => this.running.delete(leaving));
      },
      error: (failure) => {
        release();
        if (unanswered) this.lost.tellSave(failure, place, unanswered);
        tellFailure(failure);
        if (!this.screen.destroyed) notSaved?.();
      },
    });
  }

  /** Asks first; the request is made only after a yes. */
  confirmAndSave<Data>(
    question: ConfirmDialogConfig,
    request: () => Observable<JsonActionResult<Data>>,
    accepted?: (answer: JsonActionResult<Data>) => unknown,
    options?: SaveOptions,
  ): void {
    askToConfirm(question, (isConfirmed) => {
      if (!isConfirmed) return;
      new NotificationsUtility().clearFailures();
      this.save(request(), accepted, { alongside: true, ...options });
    });
  }
}
