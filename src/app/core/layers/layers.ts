import { LocationStrategy } from '@angular/common';
import { inject, Injectable } from '@angular/core';
import { askInTurn, type Layer, LayerHistory, type LeaveQuestion, type OpenLayer } from './layer-history';

export type { Layer, LeaveQuestion } from './layer-history';

/**
 * What lies over the page. Dialogs, menus and lists come here by themselves, a panel of a page's own through `pnLayer`.
 * The browser's Back, its gesture and the phone's button close the topmost layer.
 */
@Injectable({ providedIn: 'root' })
export class Layers {
  private readonly strategy = inject(LocationStrategy);
  private readonly history = this.strategy instanceof LayerHistory ? this.strategy : null;
  private readonly layers: OpenLayer[] = this.history?.layers ?? [];

  get top(): Layer | undefined {
    return this.open.at(0);
  }

  /** Gives the function that takes the layer away again. */
  add(layer: Layer): () => void {
    const entry: OpenLayer = { layer };
    this.layers.push(entry);
    this.history?.enterLayers();
    return () => {
      const index = this.layers.indexOf(entry);
      if (index >= 0) this.layers.splice(index, 1);
    };
  }

  /** One step back. False when nothing lies over the page. */
  closeTop(): boolean {
    const { top } = this;
    top?.back();
    return !!top;
  }

  /** Goes on at once, or after a yes, when typed text would be lost with what is open. A navigation asks by itself. */
  askFirst(goOn: () => void, stay?: () => void): void {
    this.ask([], goOn, stay);
  }

  /** As `askFirst`, for what also ends the page: a reload. */
  askBeforeReload(goOn: () => void, stay?: () => void): void {
    this.ask([this.history?.pageQuestion('')], goOn, stay);
  }

  /** The person has agreed to the step back that follows at once. */
  allowStep(): void {
    this.history?.allowStep();
  }

  private ask(others: (LeaveQuestion | null | undefined)[], goOn: () => void, stay?: () => void): void {
    const questions = [...this.open.map((layer) => layer.question?.()), ...others].filter((question) => !!question);
    askInTurn(questions, (leaves) => (leaves ? goOn() : stay?.()));
  }

  /** The topmost first. */
  private get open(): Layer[] {
    return this.layers
      .map(({ layer }) => layer)
      .filter((layer) => layer.isOpen())
      .reverse();
  }
}
