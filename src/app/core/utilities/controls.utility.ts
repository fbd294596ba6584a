/** From this window width on, card lists show their cards side by side. */
const WIDE = 1024;

/** Buttons that switch a list between its views, and the columns of card lists. */
export class ControlsUtility {
  readonly activeClass = 'active';
  readonly toggleNameAttribute = 'pn-toggle-view';

  /** `callback` shows the named view; the buttons follow once it has. */
  initToggleListView(selector: string, callback: (name: string) => Promise<unknown>, name: string): void {
    for (const button of this.toggleButtons(selector)) {
      button.onclick = async () => {
        if (this.isToggleActionHasActiveClass(button)) return;
        const chosen = this.getToggleActionListName(button) ?? '';
        await callback(chosen);
        this.updateToggleButtons(selector, chosen);
      };
    }
    this.updateToggleButtons(selector, name);
  }

  updateToggleButtons(selector: string, name: string): void {
    for (const button of this.toggleButtons(selector)) {
      button.classList.toggle(this.activeClass, this.getToggleActionListName(button) === name);
    }
  }

  isToggleActionHasActiveClass(element: Element): boolean {
    return element.classList.contains(this.activeClass);
  }

  getToggleActionListName(element: Element): string | null {
    return element.getAttribute(this.toggleNameAttribute);
  }

  getMatListCols(view: Window): number {
    return view.innerWidth >= WIDE ? 12 : 6;
  }

  getMatListRowSpan(view: Window): number {
    return view.innerWidth >= WIDE ? 1 : 2;
  }

  private toggleButtons(selector: string): NodeListOf<HTMLElement> {
    return document.querySelectorAll(`:is(${selector}) [${this.toggleNameAttribute}]`);
  }
}
