import { inject, Injectable } from '@angular/core';
import { askInTurn, type Layer, LayerHistory, type LeaveQuestion } from './layer-history';

export type { Layer, LeaveQuestion } from './layer-history';

/** Asks for a yes or no, and is no place of its own. */
const QUESTION = 'pn-confirm-dialog';

let isLooking = false;

/** True while somebody only wants to know whether there is a question: it doesn't open then. */
export const isOnlyLookedFor = () => isLooking;

/**
 * What lies over the page. Dialogs, menus and lists come here by themselves, a panel of a page's own through `pnLayer`.
 * The browser's Back, its gesture and the phone's button close the topmost layer.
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

  /** The topmost dialog, or the page when none is open: what is typed and pressed belongs there. */
  get used(): Element {
    return this.dialogs.at(0)?.element ?? document.body;
  }

  /** A question that nobody asked for disturbs neither something open nor a page that is being filled in. */
  get isPageFree(): boolean {
    return !this.top && !this.history.pageQuestion('');
  }

  /** What is pressed with this place: a menu or list, a dialog or the page; nothing in a dialog that is closing. */
  around(place: EventTarget | null): Element | undefined {
    const layer = this.layers.find(({ element }) => element?.contains(place as Node));
    if (layer?.isDialog && !layer.isOpen()) return undefined;
    return layer?.element ?? this.used;
  }

  /** Gives the function that takes the layer away again. */
  add(layer: Layer): () => void {
    this.layers.push(layer);
    this.history.enterLayers();
    return () => {
      const index = this.layers.indexOf(layer);
      if (index >= 0) this.layers.splice(index, 1);
    };
  }

  /** One step back. False when nothing lies over the page. */
  closeTop(): boolean {
    const { top } = this;
    top?.back();
    return !!top;
  }

  /** For a page or dialog whose text was stored: whether it may be lost is asked no longer. What else lies over it stays. */
  closeQuestions(place: Element): void {
    const { dialogs } = this;
    const above = place === document.body ? dialogs.length : dialogs.findIndex(({ element }) => element === place);
    for (const layer of dialogs.slice(0, Math.max(above, 0))) {
      if (layer.element?.querySelector(QUESTION) && !layer.question?.()) layer.back();
    }
  }

  /** Goes on at once, or after a yes, when typed text would be lost with what is open. A navigation asks by itself. */
  askFirst(goOn: () => void, stay?: () => void, ofPage: LeaveQuestion | null = null): void {
    const questions = [...this.open.map((layer) => layer.question?.()), ofPage].filter((question) => !!question);
    askInTurn(questions, (leaves) => (leaves ? goOn() : stay?.()));
  }

  /** As `askFirst`, for what also ends the page: a reload. */
  askBeforeReload(goOn: () => void, stay?: () => void): void {
    this.askFirst(goOn, stay, this.history.pageQuestion(''));
  }

  /** Leaving by a link would bring up a question. */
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

  /** The topmost first. */
  private get open(): Layer[] {
    return this.layers.filter((layer) => layer.isOpen()).reverse();
  }
}
