import { inject, Injectable } from '@angular/core';
import { askInTurn, type Layer, LayerHistory, type LeaveQuestion } from './layer-history';

export type { Layer, LeaveQuestion } from './layer-history';

/** The element of the confirm dialog, which only asks for a yes or no. */
const QUESTION = 'pn-confirm-dialog';

let isLooking = false;

/** True while `wouldAsk` looks for a leave question. Whoever is asked must not open a dialog then. */
export const isOnlyLookedFor = () => isLooking;

/**
 * Knows everything that lies over the page. Dialogs, menus and lists of the component library register themselves, a page's own
 * panel uses `pnLayer`. The browser's Back button, the swipe gesture and the phone's button close the topmost layer.
 */
@Injectable({ providedIn: 'root' })
export class Layers {
  private readonly history = inject(LayerHistory);
  private readonly layers = this.history.layers;

  get top(): Layer | undefined {
    return this.open.at(0);
  }

  get dialogs(): Layer[] {
    return this.open.filter(({ isDialog }) => isDialog);
  }

  /** Where the person is working: the topmost dialog, or the page when no dialog is open. */
  get used(): Element {
    return this.dialogs.at(0)?.element ?? document.body;
  }

  /** True when a question that nobody asked for may open: nothing lies over the page, and the page has no leave guard. */
  get isPageFree(): boolean {
    return !this.top && !this.history.pageQuestion('');
  }

  /** The layer that contains an element, else the topmost dialog or the page. Undefined inside a dialog that is closing. */
  around(place: EventTarget | null): Element | undefined {
    const layer = this.layers.find(({ element }) => element?.contains(place as Node));
    if (layer?.isDialog && !layer.isOpen()) return undefined;
    return layer?.element ?? this.used;
  }

  /** Returns the function that removes the layer. */
  add(layer: Layer): () => void {
    this.layers.push(layer);
    this.history.enterLayers();
    return () => {
      const index = this.layers.indexOf(layer);
      if (index >= 0) this.layers.splice(index, 1);
    };
  }

  /** Takes one step back in the topmost layer. Returns false when nothing lies over the page. */
  closeTop(): boolean {
    const { top } = this;
    top?.back();
    return !!top;
  }

  /** Once the text of a page or dialog has been saved, an open "leave without saving?" above it is closed. Other layers stay. */
  closeQuestions(place: Element): void {
    const { dialogs } = this;
    const above = place === document.body ? dialogs.length : dialogs.findIndex(({ element }) => element === place);
    for (const layer of dialogs.slice(0, Math.max(above, 0))) {
      if (layer.element?.querySelector(QUESTION) && !layer.question?.()) layer.back();
    }
  }

  /**
   * Calls `goOn` at once when no typed text would be lost with the open layers, otherwise after the person has agreed.
   * A navigation doesn't need this: the router's guards ask.
   */
  askFirst(goOn: () => void, stay?: () => void, ofPage: LeaveQuestion | null = null): void {
    const questions = [...this.open.map((layer) => layer.question?.()), ofPage].filter((question) => !!question);
    askInTurn(questions, (leaves) => (leaves ? goOn() : stay?.()));
  }

  /** Like `askFirst`, but also asks the page below, which a reload ends. */
  askBeforeReload(goOn: () => void, stay?: () => void): void {
    this.askFirst(goOn, stay, this.history.pageQuestion(''));
  }

  /** True when leaving by a link would open a question. */
  get wouldAsk(): boolean {
    let isFree = false;
    isLooking = true;
    try {
      this.askBeforeReload(() => (isFree = true));
    } finally {
      isLooking = false;
    }
    return !isFree;
  }

  /** The open layers, the topmost first. */
  private get open(): Layer[] {
    return this.layers.filter((layer) => layer.isOpen()).reverse();
  }
}
