import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { MatSelect, MatSelectModule } from '@angular/material/select';

/** After this pause the next letter begins a new name. */
const PAUSE = 1000;

/** A closed list takes what is typed at once: the kit waits for a pause, and forgets the letters when Tab comes first. */
@Directive({ selector: 'mat-select' })
export class ChooseByTypingDirective {
  private readonly select = inject(MatSelect);
  private typed = '';
  private last = 0;

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Capturing, so that the kit doesn't hear the letters that are taken here.
    host.addEventListener('keydown', this.press, true);
    inject(DestroyRef).onDestroy(() => host.removeEventListener('keydown', this.press, true));
    this.select.selectionChange.subscribe(() => host.dispatchEvent(new Event('change')));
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
    this.choose();
  };

  private choose(): void {
    const options = this.select.options.filter(({ disabled }) => !disabled);
    const chosen = options.findIndex(({ selected }) => selected);
    const find = (text: string, start: number) =>
      [...options.slice(start), ...options.slice(0, start)].find(({ viewValue }) =>
        viewValue.trim().toLocaleLowerCase().startsWith(text),
      );
    const isRepeated = /^(.)\1*$/u.test(this.typed);
    // The same letter again goes on to the next name that begins with it, unless one begins with both, as "11" does.
    const match =
      (this.typed.length > 1 && find(this.typed, Math.max(chosen, 0))) || (isRepeated && find(this.typed[0], chosen + 1));
    if (match && !match.selected) match._selectViaInteraction();
  }
}

/** For a template that has a list of the kit's own. */
export const SELECT = [ChooseByTypingDirective, MatSelectModule] as const;
