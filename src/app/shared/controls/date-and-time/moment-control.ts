import { Directive, ElementRef, inject, Input, OnChanges, SimpleChanges } from '@angular/core';
import type { DateInput } from '@app/core/utilities/date.utility';
import { DateUtility } from '@app/core/utilities/date.utility';
import { FORGET_TYPED, markUnfinished } from '../../requests/unfinished-fields';
import { CustomBaseControl } from '../custom-base-control';

type Given = DateInput | null | undefined;

/** Why a typed text can't be taken: a message and its values. */
interface Problem {
  key: string;
  values: Record<string, string>;
}

/**
 * What the date picker and the time picker share: a text that is typed, or chosen from what the picker opens.
 *
 * In the midst of typing, people look the rest up in another window, and browsers tell the box that it is left. "8" counts as 8 AM
 * then; but whoever comes back finds what they typed, and goes on with " PM".
 */
@Directive({ host: { [`(${FORGET_TYPED})`]: 'show()' } })
export abstract class MomentControl extends CustomBaseControl<Date> implements OnChanges {
  @Input() pnModel?: Given;
  @Input() min?: Given;
  @Input() max?: Given;
  value: Date | null = null;
  /** While there is one, the box keeps what was typed, the value stays as it was, and whatever would save it waits. */
  problem: Problem | null = null;
  /** Of the last message, which may be seen a little longer than there is a problem. */
  protected values: Problem['values'] = {};

  /** Before a look at another window: what was typed, where the cursor stood, and what the box has made of it. */
  private halfTyped: { typed: string; cursor: [number | null, number | null]; made: string } | null = null;

  protected readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly dateUtility = inject(DateUtility);

  protected override get problemKey(): string {
    return this.problem?.key ?? '';
  }

  ngOnChanges({ pnModel, min, max }: SimpleChanges): void {
    if (this.problem && (min || max)) this.checkAgain();
    if (!pnModel) return;
    const given = this.dateOf(this.pnModel);
    // The screen may only give back what it was told; a typed text outlasts that.
    if (this.problem && given?.getTime() === this.value?.getTime()) return;
    this.value = given;
    this.show();
  }

  protected hear({ target }: Event): void {
    const { value: typed, selectionStart, selectionEnd } = target as HTMLInputElement;
    this.typed();
    const isLookingElsewhere = target === document.activeElement && !document.hasFocus();
    const made = this.box.value ?? '';
    this.halfTyped = isLookingElsewhere && made !== typed ? { typed, cursor: [selectionStart, selectionEnd], made } : null;
  }

  protected comeBack({ target }: Event): void {
    const { halfTyped } = this;
    this.halfTyped = null;
    // Otherwise the program has gone on meanwhile.
    if (!halfTyped || this.box.value !== halfTyped.made) return;
    this.box.setValue(halfTyped.typed);
    queueMicrotask(() => (target as HTMLInputElement).setSelectionRange(...halfTyped.cursor));
  }

  /** Safari tells of no change when another window takes the focus, and no browser of a text that was given back. */
  protected leave(event: Event): void {
    if (this.box.value !== this.shown) this.hear(event);
  }

  typed(): void {
    const text = this.box.value?.trim() ?? '';
    if (text === this.shown) return this.show();
    const date = text ? this.read(text) : null;
    this.setProblem(this.problemOf(text, date));
    if (!this.problem) this.choose(date);
  }

  /** What is typed next replaces what couldn't be read. */
  enter({ target }: Event): void {
    this.typed();
    if (this.problem) (target as HTMLInputElement).select();
  }

  choose(date: Date | null): void {
    this.value = date;
    this.show();
    this.handOn(date);
  }

  protected abstract read(text: string): Date | null;
  protected abstract write(date: Date): string;
  /** The first and the last date that can be chosen; null for an open end. */
  protected abstract readonly limits: readonly [first: Date | null, last: Date | null];
  protected abstract isInRange(date: Date): boolean;
  protected abstract readonly unreadable: Problem;
  /** Tells the form and the screen. */
  protected abstract handOn(date: Date | null): void;

  protected dateOf(given: Given): Date | null {
    return this.dateUtility.parseJsonDate(given || null);
  }

  /** A value that the screen's limits push along; a text with a problem stays. */
  protected moveTo(date: Date | null): void {
    if (!this.problem) return this.choose(date);
    this.value = date;
    this.handOn(date);
  }

  protected show(): void {
    this.setProblem(null);
    const field = this.host.querySelector('input');
    const isSelected = field === document.activeElement && !field?.selectionStart && field?.selectionEnd === field?.value.length;
    this.box.setValue(this.shown);
    // An end that moves along with its start is still replaced by what is typed there. The field is written to a moment later.
    if (isSelected) queueMicrotask(() => field?.select());
  }

  private setProblem(problem: Problem | null): void {
    this.problem = problem;
    if (problem) this.values = problem.values;
    markUnfinished(this.host, !!problem);
  }

  /** The limits have moved, and the screen is being drawn: it learns of a text that fits now right after. */
  private checkAgain(): void {
    const text = this.box.value?.trim() ?? '';
    const problem = this.problemOf(text, this.read(text));
    if (problem) this.setProblem(problem);
    else void Promise.resolve().then(() => this.typed());
  }

  private problemOf(text: string, date: Date | null): Problem | null {
    if (!text || (date && this.isInRange(date))) return null;
    if (!date) return this.unreadable;
    const [first, last] = this.limits.map((limit) => limit && this.write(limit));
    const key = first && last ? 'between' : first ? 'notBefore' : 'notAfter';
    return { key: `validationsMsg.${key}`, values: { first: first ?? '', last: last ?? '' } };
  }

  private get shown(): string {
    return this.value ? this.write(this.value) : '';
  }
}
