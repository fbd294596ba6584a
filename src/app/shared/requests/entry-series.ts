import { finalize, type Observable } from 'rxjs';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { focusOn } from '@app/core/heard/kept-focus';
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
 * next one. They are sent one after the other. One that isn't accepted comes back once nothing else is being typed, and makes
 * way again for somebody who types on without looking up.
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

  /** For what must find the entries stored that are still on their way. Later ones wait until the promise ends, if it gives one. */
  whenSent(run: () => unknown): void {
    this.waiting.push(() => {
      this.isSending = this.waiting.length > 0;
      const ended = run();
      this.isSending = true;
      if (ended instanceof Promise) void ended.then(() => this.sendNext());
      else this.sendNext();
    });
    if (!this.isSending) this.sendNext();
  }

  private sendNext(): void {
    const next = this.waiting.shift();
    this.isSending = !!next;
    next?.();
  }

  /** Leaves the entry in the form to be corrected. No field has the focus, and the next letter begins the next entry. */
  holdBack(entry: Entry): void {
    const element = this.form.element();
    if (!element.contains(document.activeElement)) return;
    focusOn(element);
    const typeOn = ({ key, target, ctrlKey, metaKey }: KeyboardEvent) => {
      if (target !== element || key.length > 1 || ctrlKey || metaKey) return;
      this.refused.push(entry);
      this.form.show(null);
      element.querySelector<HTMLElement>('input:enabled, textarea')?.focus();
      element.addEventListener('input', () => this.bringBack(), { once: true });
    };
    element.addEventListener('keydown', typeOn);
    element.addEventListener('blur', () => element.removeEventListener('keydown', typeOn), { once: true });
  }

  private bringBack(): void {
    const [entry] = this.refused;
    if (!entry) return;
    const element = this.form.element();
    // It counts as typed and unsaved, also while it waits.
    element.classList.add('ng-dirty');
    element.dispatchEvent(new Event('change'));
    if (this.form.isBegun()) return element.addEventListener('input', () => this.bringBack(), { once: true });
    this.refused.shift();
    this.form.show(entry);
    // Some fields have their text only then, and leaving one takes over what stands in it.
    queueMicrotask(() => this.holdBack(entry));
  }
}
