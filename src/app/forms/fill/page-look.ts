import type { ParamMap } from '@angular/router';
import { QueryStrings } from '@app/core/constants/addresses';
import { getColorVariables } from '@app/core/utilities/theme-color';

/** What a form changes of the whole page, and the way back. */
export class PageLook {
  private undoSteps: (() => void)[] = [];

  constructor(private readonly document: Document) {}

  /** The browser ignores a value that is no colour or no length. */
  applyFrame(query: ParamMap): void {
    const [color, padding] = [query.get(QueryStrings.backGround), parseFloat(query.get(QueryStrings.padding) ?? '')];
    if (color) this.set(this.document.body, 'background-color', `#${color}`);
    if (padding >= 0) this.set(this.document.body, 'padding', `${padding}px`);
  }

  applyColor(primary: string): void {
    for (const [name, value] of getColorVariables({ primary }).flatMap((variable) => Object.entries(variable))) {
      this.set(this.document.documentElement, name, value);
    }
  }

  undo(): void {
    for (const step of this.undoSteps.reverse()) step();
    this.undoSteps = [];
  }

  private set({ style }: HTMLElement, name: string, value: string): void {
    const before = style.getPropertyValue(name);
    this.undoSteps.push(() => style.setProperty(name, before));
    style.setProperty(name, value);
  }
}
