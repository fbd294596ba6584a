import { Location, PathLocationStrategy, PlatformLocation } from '@angular/common';
import { inject, Injectable } from '@angular/core';

/** Asks the person whether something may be left, and calls `answer` with false when they stay. */
export type LeaveQuestion = (answer: (leaves: boolean) => void) => void;

/** Something that lies over the page: a dialog, a menu, an open list, or a panel that fills the screen. */
export interface Layer {
  /** Runs when the person presses Back: closes the layer, perhaps after a question, or goes one step back inside it. */
  back(): void;
  /** Returns false as soon as the layer begins to close. */
  isOpen(): boolean;
  /** The layer's outermost element. */
  readonly element?: Element | null;
  readonly isDialog?: boolean;
  /** The layer is a dialog with an address, so the router has already made a history entry for it. */
  readonly hasAddress?: boolean;
  /** Returns the question to ask before the layer closes, or nothing while no typed text would be lost. */
  question?(): LeaveQuestion | null | undefined;
  /** The number of the layer's history entry. Set by `LayerHistory`; undefined until the entry has been made. */
  at?: number;
}

/**
 * Stored with each history entry: the entry's own number (`at`), the number of its page's first entry (`page`), and for each
 * earlier page the entry and the address at which it was left (`before`).
 */
interface Place {
  at: number;
  page: number;
  before: { at: number; url: string }[];
}

type Listener = Parameters<PathLocationStrategy['onPopState']>[0];
type Written = Parameters<PathLocationStrategy['replaceState']>;

const START: Place = { at: 0, page: 0, before: [] };
/** In milliseconds. When a step leads nowhere, the browser sends no event, so waiting for one must end by itself. */
const LONGEST_STEP = 500;
/** In milliseconds. Two steps back that are made at once arrive within this time; a person's presses are farther apart. */
const SECOND_STEP = 50;
/** Browsers keep no more history entries than this. */
const MOST_PAGES = 50;

/** Asks one question after the other, until one of them is answered with "stay". */
export function askInTurn([question, ...others]: LeaveQuestion[], answer: (leaves: boolean) => void): void {
  if (question) question((leaves) => (leaves ? askInTurn(others, answer) : answer(false)));
  else answer(true);
}

/** The dialogs in an address: two in "/page(modal:a//extraModal:b)". */
const dialogsIn = (address: string) => /\((.*?)\)/.exec(address)?.[1].split('//') ?? [];
const placeIn = (state: unknown) => (state as { place?: Place } | null)?.place;

/**
 * Adds an entry to the browser's history for each open layer, so that Back closes the topmost layer and the page stays.
 * The router never hears of these entries. When a layer closes by itself, its entry remains: the next layer uses it, and a step
 * back or forward passes over it.
 */
@Injectable({ providedIn: 'root' })
export class LayerHistory extends PathLocationStrategy {
  /** All layers, the lowest first. */
  readonly layers: Layer[] = [];
  /** Returns the question that the page asks before it is left for an address, or null when it asks none. */
  pageQuestion: (url: string) => LeaveQuestion | null = () => null;

  private readonly browser = inject(PlatformLocation);
  private place = this.firstPlace();
  /** The address and state that the page wrote last. Undefined once Back or Forward has led to another page. */
  private written?: { state: unknown; url: string };
  private returning?: { at: number; done: () => void; timer: ReturnType<typeof setTimeout> };
  private passing?: ReturnType<typeof setTimeout>;
  private isStepping = false;
  private isAllowed = false;

  /** The addresses of the pages to which Back leads, the nearest one last. A dialog with an address counts as a page. */
  get earlier(): string[] {
    return this.place.before.map(({ url }) => url);
  }

  /** Gives each open layer a history entry: a new one, or one left by a closed layer. Does nothing while a step is under way. */
  enterLayers(): void {
    if (this.isStepping || this.returning) return;
    for (const layer of this.openLayers) {
      if (layer.at !== undefined) continue;
      if (layer.hasAddress) {
        layer.at = this.place.page;
        continue;
      }
      if (this.place.at === this.topPlace) {
        this.place = { ...this.place, at: this.place.at + 1 };
        this.browser.pushState({ ...(this.getState() as object), place: this.place }, '', this.browser.href);
      }
      layer.at = this.place.at;
    }
  }

  override pushState(...[state, title, url, query]: Written): void {
    clearTimeout(this.passing);
    this.endReturn();
    this.place = this.placeAfter(this.place);
    this.written = { state, url: url + Location.normalizeQueryParams(query) };
    super.pushState({ ...state, place: this.place }, title, url, query);
  }

  override replaceState(...[state, title, url, query]: Written): void {
    this.written = { state, url: url + Location.normalizeQueryParams(query) };
    super.replaceState({ ...state, place: this.place }, title, url, query);
    // A dialog that was open while Back changed the page may have no entry yet.
    setTimeout(() => this.enterLayers());
  }

  override back(): void {
    this.historyGo(-1);
  }

  /** Goes back or forward by pages: the entries of layers don't count. */
  override historyGo(steps = 0): void {
    const { at, page, before } = this.place;
    super.historyGo(steps < 0 ? (before.at(steps)?.at ?? page + steps) - at : steps);
  }

  override onPopState(listener: Listener): void {
    super.onPopState((event) => {
      if (event.type !== 'popstate' || this.isForPage((event as PopStateEvent).state)) listener(event);
    });
  }

  /** Numbers the first entry at once, since the program may go to another address before it has shown a page. */
  private firstPlace(): Place {
    const state = this.getState();
    if (!placeIn(state)) this.browser.replaceState({ ...(state as object), place: START }, '', this.browser.href);
    return placeIn(state) ?? START;
  }

  private placeAfter({ at, before }: Place): Place {
    return { at: at + 1, page: at + 1, before: [...before, { at, url: this.shownAddress }].slice(-MOST_PAGES) };
  }

  private get openLayers(): Layer[] {
    return this.layers.filter((layer) => layer.isOpen());
  }

  /** The number of the topmost open layer's entry, or of the page's own entry when no layer is open. */
  private get topPlace(): number {
    const { page } = this.place;
    return Math.max(page, ...this.openLayers.map(({ at = page }) => at));
  }

  private isForPage(state: unknown): boolean {
    clearTimeout(this.passing);
    const from = this.place;
    const isAllowed = this.isAllowed;
    this.isAllowed = false;
    // An entry without a place was made by the browser itself, for a link to another part of the page.
    this.place = placeIn(state) ?? this.placeAfter(from);
    if (this.returning) {
      if (this.place.at === this.returning.at) this.endReturn();
      else super.historyGo(this.returning.at - this.place.at);
      return false;
    }
    if (this.place.page === from.page) {
      this.stepWithinPage(from);
      return false;
    }
    if (!isAllowed && this.asksFirst(from)) return false;
    // A dialog that stays open over the next page needs a new entry there.
    for (const layer of this.openLayers) if (!layer.hasAddress && layer.at! > this.place.at) layer.at = undefined;
    this.written = undefined;
    return true;
  }

  private stepWithinPage(from: Place): void {
    this.showAddress();
    const { at, page } = this.place;
    if (at > from.at) return super.historyGo(1);
    const open = this.openLayers;
    const waiting = open.findLast((layer) => layer.at === undefined);
    const left = waiting ? [waiting] : open.filter((layer) => layer.at! > at).reverse();
    if (!left.length) {
      // The layers of these entries have closed, so Back is meant for what lies below: go on by one more step after a short
      // wait. When another step or a new page comes first, this one isn't made.
      // A list with nothing to offer counts as closed. When it opens later, it needs a new entry.
      for (const layer of this.layers) if (layer.at! > at) layer.at = undefined;
      this.passing = setTimeout(() => super.historyGo(Math.max(page, this.topPlace) - 1 - at), SECOND_STEP);
      return;
    }
    this.isStepping = true;
    for (const layer of left) {
      layer.back();
      if (layer.isOpen()) break;
    }
    this.isStepping = false;
    if (this.topPlace > at) void this.returnTo(this.topPlace);
    else this.enterLayers();
  }

  /**
   * Asks before the step leaves something unsaved. While the question is open, the old address must show: the step is undone,
   * and repeated once the person agrees. Returns true when the router must not hear of the step.
   */
  private asksFirst(from: Place): boolean {
    const { at } = this.place;
    const isForward = at > from.at;
    const [before, after] = [this.shownAddress, this.path(true)].map(dialogsIn);
    // When Forward opens one more dialog above the open one, the open one stays, and nothing in it is lost.
    const opensOver = isForward && before.every((dialog) => after.includes(dialog));
    const isLeft = ({ hasAddress, at: own }: Layer) => (isForward ? !(opensOver && hasAddress) : own === undefined || own > at);
    const left = this.openLayers.filter(isLeft).reverse();
    if (left[0] && left[0].at === undefined) {
      void this.returnTo(from.at).then(() => left[0].back());
      return true;
    }
    const questions = [...left.map((layer) => layer.question?.()), this.pageQuestion(this.path(true))].filter((one) => !!one);
    let answer: boolean | undefined;
    let decide = (leaves: boolean) => void (answer = leaves);
    this.isStepping = true;
    askInTurn(questions, (leaves) => decide(leaves));
    this.isStepping = false;
    if (answer) return false;
    const returned = this.returnTo(from.at);
    decide = (leaves) =>
      void returned.then(() => {
        // A save may have left the page while the question was open.
        if (!leaves || this.place.page !== from.page) return;
        this.isAllowed = true;
        super.historyGo(at - this.place.at);
      });
    return true;
  }

  private returnTo(at: number): Promise<void> {
    return new Promise((done) => {
      this.returning = { at, done, timer: setTimeout(() => this.endReturn(), LONGEST_STEP) };
      super.historyGo(at - this.place.at);
    });
  }

  private endReturn(): void {
    const { returning } = this;
    if (!returning) return;
    clearTimeout(returning.timer);
    this.returning = undefined;
    returning.done();
    this.enterLayers();
  }

  /** While a layer was open, the page may have changed its address (for a filter, say): shows the newest one again. */
  private showAddress(): void {
    const { written } = this;
    if (written && this.prepareExternalUrl(written.url) !== this.path(true))
      this.replaceState(written.state, '', written.url, '');
  }

  private get shownAddress(): string {
    return this.written?.url ?? this.path(true);
  }
}
