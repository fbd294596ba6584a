import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject, input, type TemplateRef } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, finalize, type Observable, of, race, Subject, switchMap, take, tap, timer } from 'rxjs';
import type { RequestOptions } from '@app/core/data/base-api.service';
import { tellsItself } from '@app/core/data/failures';
import { fieldErrorsOf, type JsonActionResult } from '@app/core/data/json-action-result';
import { SILENT } from '@app/core/data/request-flags';
import { speak } from '@app/core/heard/spoken';
import { noteDropped } from '@app/core/layers/note-dropped';
import { TranslateService } from '@app/core/translate/translate.service';
import { NotificationsUtility, type Toast } from '@app/core/utilities/notifications.utility';
import { askToConfirm } from '../dialogs/loaded-dialogs';
import { typedTextIsSaved } from '../guards/typed-text';
import { askBeforeLoss } from '../guards/unsaved-changes';
import { IconComponent } from '../icon/icon.component';
import { ARE_YOU_SURE, ScreenRequests } from './screen-requests';
import { isSaveHeldUp } from './unfinished-fields';

/** In milliseconds. Leaving the page waits at most this long for an entry that is being stored, then the question opens. */
const LONGEST_WAIT = 2000;

/** In milliseconds. On a phone, an entry that isn't stored is named this long, since its row stands out of sight. */
const UNTIL_READ = 5000;

export interface EntryForm<Entry> {
  /** Returns true once somebody has begun to type the next entry. */
  isBegun(): boolean;
  /** Fills the form with a copy of an entry, or empties it for null. Must work at once: the next key may come before a redraw. */
  show(entry: Entry | null): void;
  /** How long a stored entry's row stays, in milliseconds. For forms beside which no list shows the entry. */
  showsStoredFor?: number;
}

export interface EntryRow<Entry> {
  /** The text that the row shows. */
  name: string;
  /** What was typed. Null for a step, such as closing a batch: it waits for all rows before it, and later rows wait for it. */
  entry: Entry | null;
  /** Sends the entry, once for each try. When `mayBeStored` is true, the request must be the same as in the first try. */
  send(options: RequestOptions, mayBeStored?: boolean): Observable<JsonActionResult<any>>;
  accepted?(answer: JsonActionResult<any>): void;
  state?: 'waiting' | 'sending' | 'saved' | 'refused' | 'inForm';
  /** What the person reads about the last try. */
  message?: string;
  gotNoAnswer?: boolean;
  /** No answer came, so the entry may be stored already. Only the same request may be sent then, since it counts once. */
  mayBeStored?: boolean;
}

/**
 * Stands inside a form that stays open for the next entry. On Save, the typed entry becomes a row here and the form is emptied,
 * so that the next key belongs to the next entry. Rows are stored one after the other. A row that can't be stored stays until
 * the person acts on it.
 */
@Component({
  selector: 'pn-entry-rows',
  imports: [IconComponent, NgTemplateOutlet, TranslatePipe],
  template: `@for (row of rows; track row) {
    <li
      class="d-flex flex-wrap align-items-center gap-2 py-2 border-top {{ row.state }}"
      [attr.data-unsaved]="row.state === 'saved' ? null : ''"
    >
      <pn-icon [icon]="icons[row.state!]" [spin]="row.state === 'sending'" [class.text-red]="row.state === 'refused'" />
      <span style="flex: 1 1 12rem; overflow-wrap: anywhere">
        <bdi>{{ row.name }}</bdi>
        <small class="d-block" [class.text-red]="row.state === 'refused'">{{
          (row.state !== 'inForm' && row.message) || ('entries.' + row.state | translate)
        }}</small>
      </span>
      <span class="d-flex flex-wrap gap-3">
        @if (row.state === 'refused') {
          <ng-container [ngTemplateOutlet]="more() ?? null" [ngTemplateOutletContext]="{ $implicit: row }" />
          <!-- Without preventDefault, the press would take the cursor out of the field in which somebody is typing. -->
          <button type="button" class="btn-link" (mousedown)="$event.preventDefault()" (click)="tryAgain(row)">
            {{ 'common.tryAgain' | translate }}
          </button>
          @if (row.entry && !row.mayBeStored) {
            <button type="button" class="btn-link" (click)="correct(row)">{{ 'entries.correct' | translate }}</button>
          }
        }
        @if (row.state !== 'sending' && row.state !== 'saved' && !row.mayBeStored) {
          <button type="button" class="btn-link" (mousedown)="$event.preventDefault()" (click)="remove(row)">
            {{ 'common.remove' | translate }}
          </button>
        }
      </span>
    </li>
  }`,
  // Inline, each row that comes or goes would make Firefox draw the field beside it anew, and lose a key typed meanwhile.
  styles: `
    :host {
      display: block;
    }
  `,
  host: { role: 'list', style: 'text-align: start' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EntryRowsComponent<Entry> {
  readonly form = input.required<EntryForm<Entry>>();
  /** Further buttons for a row that couldn't be stored. */
  readonly more = input<TemplateRef<{ $implicit: EntryRow<Entry> }>>();
  rows: EntryRow<Entry>[] = [];

  protected readonly icons = {
    waiting: 'clock',
    sending: 'spinner',
    saved: 'check-circle',
    refused: 'exclamation-circle',
    inForm: 'pen',
  } as const;
  private hasSent = false;
  /** The newest of each kind. */
  private readonly toasts: { success?: Toast; error?: Toast } = {};
  private readonly rested = new Subject<void>();
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  constructor() {
    // The person has agreed to lose these rows. Without them, nothing more is sent.
    inject(DestroyRef).onDestroy(() => (this.rows = []));
  }

  get isUnsaved(): boolean {
    return this.rows.some(({ state }) => state !== 'saved');
  }

  /** True while the form is empty after a save: the second press of a double click must not complain about empty fields. */
  get isFormEmptied(): boolean {
    const isEmptied = this.hasSent && !this.form().isBegun();
    if (isEmptied) noteDropped('press', 'the one before has sent the entry and emptied the form');
    return isEmptied;
  }

  add(row: EntryRow<Entry>): void {
    if (row.entry && isSaveHeldUp()) return;
    const corrected = row.entry && this.rows.find(({ state }) => state === 'inForm');
    // A corrected entry keeps its place, since a step below it may be waiting for it.
    if (corrected) Object.assign(corrected, row);
    else this.rows.push(row);
    if (row.entry) this.emptyForm();
    this.send(corrected || row);
  }

  send(row: EntryRow<Entry>): void {
    Object.assign(row, { state: 'waiting', message: '' });
    this.sendNext();
  }

  /** Sends a row again, and with it all others that got no answer: there may be many after a lost connection. */
  tryAgain(row: EntryRow<Entry>): void {
    // While the page is busy, the second of two quick presses comes before the button has gone: the row is on its way already.
    const isMeant = (one: EntryRow<Entry>) => one.state === 'refused' && (one === row || (row.gotNoAnswer && one.gotNoAnswer));
    this.rows.filter(isMeant).forEach((one) => this.send(one));
    if (!document.activeElement?.matches('input, textarea')) this.field?.focus();
  }

  /** Asks before unsaved rows are lost. An entry that is being stored gets a short time to finish first. */
  mayLeave(isMoreLost = () => false): Observable<boolean> {
    const atRest = this.rows.some(({ state }) => state === 'sending')
      ? race(this.rested, timer(LONGEST_WAIT)).pipe(take(1))
      : of(undefined);
    return atRest.pipe(switchMap(() => (this.isUnsaved || isMoreLost() ? askBeforeLoss() : of(true))));
  }

  private get field(): HTMLInputElement | null {
    return this.element.parentElement!.querySelector('input:enabled, textarea');
  }

  private emptyForm(): void {
    this.hasSent = true;
    this.form().show(null);
    typedTextIsSaved(this.element.parentElement!);
  }

  protected correct(row: EntryRow<Entry>): void {
    // As in `tryAgain`, an earlier press may have sent the row: its copy in the form would be stored beside it.
    if (row.state !== 'refused') return;
    (this.form().isBegun() ? askBeforeLoss() : of(true)).subscribe((leaves) => {
      if (!leaves) return;
      for (const other of this.rows) if (other.state === 'inForm') other.state = 'refused';
      row.state = 'inForm';
      this.form().show(row.entry);
      const { field } = this;
      field?.focus();
      // Some fields write their text into the input a moment later.
      queueMicrotask(() => field?.select());
    });
  }

  protected remove(row: EntryRow<Entry>): void {
    // It would be stored all the same.
    if (row.state === 'sending' || row.state === 'saved') return;
    const isWaiting = row.state === 'waiting';
    // Keeps the row from being sent while the question is open.
    if (isWaiting) row.state = 'refused';
    askToConfirm(ARE_YOU_SURE, (isConfirmed) => {
      if (!isConfirmed) return isWaiting ? this.send(row) : undefined;
      if (row.state === 'inForm') this.emptyForm();
      this.drop(row);
      this.sendNext();
    });
  }

  private drop(row: EntryRow<Entry>): void {
    this.rows = this.rows.filter((one) => one !== row);
  }

  private sendNext(): void {
    const open = this.rows.filter(({ state }) => state !== 'saved');
    if (open.some(({ state }) => state === 'sending')) return;
    const at = open.findIndex(({ state }) => state === 'waiting');
    const row = open[at];
    if (!row || open.slice(0, at).some(({ entry }) => !entry || !row.entry)) return this.rested.next();
    row.state = 'sending';
    const request = defer(() => row.send({ ...SILENT, entry: row }, row.mayBeStored)).pipe(
      tap({
        next: (answer) => {
          row.message = fieldErrorsOf(answer).join(' ') || answer.Message;
          row.gotNoAnswer = row.mayBeStored = false;
        },
        error: (failure) => {
          tellsItself(failure);
          row.gotNoAnswer = true;
          row.mayBeStored ||= failure.mayBeDone;
          row.message = this.translate.instant(row.mayBeStored ? 'common.mayBeSaved' : 'common.requestFailed');
        },
      }),
      // When the person signs out, the request ends without an answer and the row stays "sending". The next row isn't sent then,
      // since it would go out in the next person's name.
      finalize(() => row.state !== 'sending' && this.sendNext()),
    );
    const accepted = (answer: JsonActionResult) => {
      row.state = 'saved';
      this.tell(row);
      setTimeout(() => this.drop(row), this.form().showsStoredFor ?? 0);
      row.accepted?.(answer);
    };
    const notSaved = () => {
      row.state = 'refused';
      this.tell(row);
    };
    this.requests.save(request, accepted, { alongside: true, fieldErrors: () => {}, notSaved });
  }

  /** Where the rows stand below the screen's edge or a phone's keyboard, an emptied form alone looks as if nothing had been stored. */
  private tell({ name, message = '', state }: EntryRow<Entry>): void {
    const isStored = state === 'saved';
    const type = isStored ? 'success' : 'error';
    const { showsStoredFor } = this.form();
    const isInSight = this.element.parentElement!.getBoundingClientRect().bottom <= (visualViewport?.height ?? innerHeight);
    // Without a time for its row, a stored entry is to be seen in a list.
    if (isInSight || (isStored && !showsStoredFor)) return speak(message);
    const notifications = new NotificationsUtility();
    if (this.toasts[type]) notifications.clearNotification(this.toasts[type]);
    // Where a list shows the entries, a name may be a whole comment.
    const text = isStored || !showsStoredFor ? message : `${name}: ${message}`;
    // At the top: the next entry is being typed in the fields below.
    const options = { positionClass: 'toast-top-center', timeOut: isStored ? undefined : UNTIL_READ };
    this.toasts[type] = notifications.showMessage(text, type, options);
  }
}
