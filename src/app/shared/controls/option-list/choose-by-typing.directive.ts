import { AfterContentInit, afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import type { MatOption } from '@angular/material/core';
import { MatSelect, MatSelectModule } from '@angular/material/select';

/** After this pause the next letter begins a new name. */
const PAUSE = 1000;
/** Whoever typed a name for a list that comes later than this has long done something else. */
const LONGEST_WAIT = 10_000;

/**
 * A closed list takes what is typed at once: the kit waits for a pause, and forgets the letters when Tab comes first. What is
 * typed while the options are on their way counts once they are there.
 */
@Directive({ selector: 'mat-select' })
export class ChooseByTypingDirective implements AfterContentInit {
  private readonly select = inject(MatSelect);
  private typed = '';
  private last = 0;
  private isEarly = false;

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Within boxes that have a role, Firefox doesn't tell a screen reader what is chosen.
    afterNextRender(() => {
      for (const box of host.querySelectorAll('.mat-mdc-select-trigger, .mat-mdc-select-value')) box.role = 'none';
    });
    // Capturing, so that the kit doesn't hear the letters that are taken here.
    host.addEventListener('keydown', this.press, true);
    inject(DestroyRef).onDestroy(() => host.removeEventListener('keydown', this.press, true));
    this.select.selectionChange.subscribe(() => {
      this.isEarly = false;
      host.dispatchEvent(new Event('change'));
    });
  }

  ngAfterContentInit(): void {
    // The screen may choose one of the new options by itself first.
    this.select.options.changes.subscribe(() => this.isEarly && this.options.length && setTimeout(() => this.chooseLate()));
  }

  private get options(): MatOption[] {
    return this.select.options.filter(({ disabled }) => !disabled);
  }

  private readonly press = (event: KeyboardEvent): void => {
    const { key, timeStamp } = event;
    if (timeStamp - this.last > PAUSE) this.typed = '';
    const isLetter = key.length === 1 && !event.ctrlKey && !event.altKey && !event.metaKey && (key !== ' ' || !!this.typed);
    if (!isLetter || this.select.panelOpen || this.select.multiple || this.select.disabled) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    this.last = timeStamp;
    this.typed += key.toLocaleLowerCase();
    this.isEarly = !this.options.length;
    this.choose();
  };

  private chooseLate(): void {
    const isMeant = this.isEarly && performance.now() - this.last < LONGEST_WAIT;
    this.isEarly = false;
    if (isMeant) this.take(this.find(this.typed));
  }

  private choose(): void {
    const { options } = this;
    const chosen = options.findIndex(({ selected }) => selected);
    const isRepeated = /^(.)\1*$/u.test(this.typed);
    // The same letter again goes on to the next name that begins with it, unless one begins with both, as "11" does.
    const match =
      (this.typed.length > 1 && this.find(this.typed, Math.max(chosen, 0))) ||
      (isRepeated && this.find(this.typed[0], chosen + 1));
    this.take(match || undefined);
  }

  /** The first one from there on that begins so. */
  private find(text: string, start = 0): MatOption | undefined {
    const { options } = this;
    return [...options.slice(start), ...options.slice(0, start)].find(({ viewValue }) =>
      viewValue.trim().toLocaleLowerCase().startsWith(text),
    );
  }

  private take(option?: MatOption): void {
    if (option && !option.selected) option._selectViaInteraction();
  }
}

/** For a template that has a list of the kit's own. */
export const SELECT = [ChooseByTypingDirective, MatSelectModule] as const;
