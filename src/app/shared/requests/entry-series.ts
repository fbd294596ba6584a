import { finalize, type Observable } from 'rxjs';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { typedTextIsSaved } from '../guards/typed-text';
import type { ScreenRequests } from './screen-requests';
import { isSaveHeldUp } from './unfinished-fields';

interface EntryForm<Entry> {
  /** What holds its fields. */
  element(): HTMLElement;
  /** Somebody has begun to type the next entry. */
  isBegun(): boolean;
  /** Shows an entry that comes back, or with null an empty form: at once, since the next key may come before a redraw. */
  show(entry: Entry | null): void;
}

/**
 * For a form that stays open for the next entry. It is empty as soon as one is sent, so every key that follows belongs to the
 * next one. They are sent one after the other. One that isn't accepted comes back once nothing else is being typed; no field
 * has the focus then, as the keys of somebody who types on aren't meant for it.
 */
export class EntrySeries<Entry> {
  private readonly waiting: (() => void)[] = [];
  private readonly refused: Entry[] = [];
  private isSending = false;

  constructor(
    private readonly requests: ScreenRequests,
    private readonly form: EntryForm<Entry>,
  ) {}

  /** An entry that the form doesn't show isn't stored yet. */
  get isUnsaved(): boolean {
    return this.isSending || this.refused.length > 0;
  }

  /** The form is only empty because its entry is on its way: the second half of a double click isn't told what is missing. */
  get hasJustSent(): boolean {
    return this.isSending && !this.form.isBegun();
  }

  send<Data>(
    entry: Entry,
    request: Observable<JsonActionResult<Data>>,
    accepted: (answer: JsonActionResult<Data>) => void,
  ): void {
    if (isSaveHeldUp()) return;
    const notSaved = () => {
      this.refused.push(entry);
      this.bringBack();
    };
    const sent = request.pipe(finalize(() => this.sendNext()));
    this.waiting.push(() => this.requests.save(sent, accepted, { alongside: true, notSaved }));
    this.form.show(null);
    typedTextIsSaved(this.form.element());
    this.bringBack();
    if (!this.isSending) this.sendNext();
  }

  /** For what must find the entries stored that are still on their way. */
  whenSent(run: () => void): void {
    if (!this.isSending) return run();
    this.waiting.push(() => {
      this.isSending = this.waiting.length > 0;
      run();
      this.sendNext();
    });
  }

  private sendNext(): void {
    const next = this.waiting.shift();
    this.isSending = !!next;
    next?.();
  }

  /** Takes the focus out of the fields, for somebody who types on without looking up. */
  restFields(): void {
    const element = this.form.element();
    if (!element.contains(document.activeElement)) return;
    element.tabIndex = -1;
    element.focus();
  }

  private bringBack(): void {
    if (!this.refused.length || this.form.isBegun()) return;
    this.form.show(this.refused.shift()!);
    // Some fields have their text only then.
    queueMicrotask(() => {
      const fields = this.form.element().querySelectorAll('input, textarea');
      // Their text counted as stored.
      fields.forEach((field) => field.dispatchEvent(new Event('change', { bubbles: true })));
      this.restFields();
    });
  }
}
