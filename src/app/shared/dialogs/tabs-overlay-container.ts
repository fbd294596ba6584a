import { OverlayContainer } from '@angular/cdk/overlay';
import { Injectable } from '@angular/core';

/**
 * The element under which all dialogs, menus and lists open. While it holds one, the page body says so;
 * the style sheet keeps dialogs above the phone's bottom tabs, which stay in reach.
 */
@Injectable({ providedIn: 'root' })
export class TabsOverlayContainer extends OverlayContainer {
  protected override _createContainer(): void {
    super._createContainer();
    const container = this.getContainerElement();
    const { classList } = this._document.body;
    // An icon's name, shown under the mouse, covers nothing: the menu's icons stay in reach while an answer is waited for.
    const isLayer = (child: Element) => !child.querySelector('.mat-mdc-tooltip-panel');
    const tell = () => classList.toggle('has-overlay-container-children', [...container.children].some(isLayer));
    new MutationObserver(tell).observe(container, { childList: true });
  }
}
