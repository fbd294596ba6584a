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
  /** Receives the service's complaints about single fields, or an empty list. Without it, they show as a toast. */
  fieldErrors?: (errors: string[]) => void;
  /** Runs when the change was refused or got no answer, for example to put a switch back. */
  notSaved?: () => void;
  /**
   * For a change beside the form, such as a switch in a row. Other saves may run at the same time, and text typed in the form
   * still counts as unsaved afterwards.
   */
  alongside?: boolean;
  /**
   * The key of the text that the notice shows when no answer came. Without a key, people who are signed in read that the change
   * may be stored already, and visitors, who can't look, are asked to try again. A change sent `alongside` then shows a toast.
   */
  unanswered?: string;
}

/** The usual question before a deletion. */
export const ARE_YOU_SURE: ConfirmDialogConfig = { msgKey: 'dialog.confirmDialog.contentMsg' };

const textWithoutAnswer = () => (appInjector.get(Globals).currentUserSettingsVm ? 'common.mayBeSaved' : 'common.requestFailed');

/**
 * Loads and saves for a screen or its manager. Failures are shown to the person, and no callback runs once the screen is gone.
 */
export class ScreenRequests {
  private readonly running = new Set<unknown>();
  /** False while the record that a dialog is about is on its way for the first time. */
  private hasRecord?: boolean;

  constructor(private readonly screen: DestroyRef) {}

  private get lost(): LostAnswers {
    return appInjector.get(LostAnswers);
  }

  /** True while a save is running: disables the Save button. */
  get isSaving(): boolean {
    return this.running.size > 0;
  }

  /**
   * Loads what the screen shows. When that fails, a notice in the page or dialog says so and offers another try, which also
   * happens by itself once the connection is back. `failed` runs after each try that fails, for example to end a spinner.
   */
  load<Answer>(request: Observable<Answer>, loaded: (answer: Answer) => void, failed?: () => void): Subscription {
    return this.ask(this.lost.untilAnswered(request, { failed }), loaded, failed);
  }

  /**
   * Loads the record that a dialog is about. Until it has come, the dialog stays empty: people would fill in an empty form, and
   * the record would then overwrite it.
   */
  loadRecord<Answer>(request: Observable<Answer>, loaded: (answer: Answer) => void): Subscription {
    this.hasRecord ??= false;
    return this.ask(this.lost.untilAnswered(request, { isWhole: true }), (answer) => {
      this.hasRecord = true;
      loaded(answer);
    });
  }

  /**
   * Loads something that is only wanted right after a press or a typed text. When it fails, the person is told once, `failed`
   * runs, and there is no other try.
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

  /** Subscribes to announcements or another stream until the screen is gone. */
  listen<Value>(stream: Observable<Value>, heard: (value: Value) => void): Subscription {
    return stream.pipe(takeUntilDestroyed(this.screen)).subscribe(heard);
  }

  /**
   * Sends a change, and calls `accepted` only when the service has accepted it. While it runs, a second save is dropped. While a
   * field holds text that can't be read, nothing is sent and the cursor goes to that field.
   * The request goes on when the screen is left, so the person still learns how it ended. When `accepted` opens another page, it
   * should return that navigation's promise: the screen then stays busy until the page is there.
   */
  save<Data>(
    request: Observable<JsonActionResult<Data>>,
    accepted: (answer: JsonActionResult<Data>) => unknown = () => {},
    { fieldErrors, notSaved, alongside, unanswered = alongside ? '' : textWithoutAnswer() }: SaveOptions = {},
  ): void {
    if (!alongside && this.isSaving) return noteDropped('save', 'the one before is still on its way');
    // The overlay holds up no key: Enter would store the empty form as a new record.
    if (!alongside && this.hasRecord === false) return noteDropped('save', 'its record is still on its way');
    if (!alongside && isSaveHeldUp()) return notSaved?.();
    const save = Symbol();
    const release = () => this.running.delete(save);
    this.running.add(save);
    // Remembered now, since another dialog may open above this one before the answer comes.
    const place = usedNow();
    if (!alongside) new NotificationsUtility().clearFailures();
    fieldErrors?.([]);
    request.pipe(finalize(release)).subscribe({
      next: (answer) => {
        // Must come first, since `accepted` may start the next save.
        release();
        const errors = fieldErrorsOf(answer);
        if (fieldErrors && !this.screen.destroyed) fieldErrors(errors);
        else if (errors.length) new NotificationsUtility().showMessage(errors.join(' '), 'error');
        if (this.screen.destroyed) return;
        const notice = noticeIn(place)!;
        // The notice about an earlier save without an answer goes when this save was accepted. The one that asks visitors to try
        // again also goes after a refusal: they have tried again, and the refusal tells them more.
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
