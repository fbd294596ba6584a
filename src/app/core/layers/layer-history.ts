import { Location, PathLocationStrategy, PlatformLocation } from '@angular/common';
import { inject, Injectable } from '@angular/core';

/** Asks whether something may be left; `answer` gets false when the person stays. */
export type LeaveQuestion = (answer: (leaves: boolean) => void) => void;

/** Something that lies over the page: a dialog, a menu, an open list, a panel that fills the screen. */
export interface Layer {
  /** What a person's step back does: it closes the layer, perhaps after its question, or steps back inside it. */
  back(): void;
  /** False as soon as it begins to close. */
  isOpen(): boolean;
  /** What is drawn of it. */
  readonly element?: Element | null;
  readonly isDialog?: boolean;
  /** Its address has brought an entry of its own into the history. */
  readonly hasAddress?: boolean;
  /** Nothing while no typed text would be lost. */
  question?(): LeaveQuestion | null | undefined;
  /** The place of its entry in the history, which keeps it here; none while a step is under way. */
  at?: number;
}

/** Where an entry stands: its number, that of its page's first entry, and where and under which address each earlier page was left. */
interface Place {
  at: number;
  page: number;
  before: { at: number; url: string }[];
}

type Listener = Parameters<PathLocationStrategy['onPopState']>[0];
type Written = Parameters<PathLocationStrategy['replaceState']>;

const START: Place = { at: 0, page: 0, before: [] };
/** A step that leads nowhere ends without an event. */
const LONGEST_STEP = 500;
/** In milliseconds; two steps that a person takes at once are further apart. */
const SECOND_STEP = 50;
/** Browsers keep no more entries. */
const MOST_PAGES = 50;

/** One after the other; the first "stay" ends it. */
export function askInTurn([question, ...others]: LeaveQuestion[], answer: (leaves: boolean) => void): void {
  if (question) question((leaves) => (leaves ? askInTurn(others, answer) : answer(false)));
  else answer(true);
}

/** "/page(modal:a//extraModal:b)" names two. */
const dialogsIn = (address: string) => /\((.*?)\)/.exec(address)?.[1].split('//') ?? [];
const placeIn = (state: unknown) => (state as { place?: Place } | null)?.place;

/**
 * The browser's history with an entry for each layer, so that Back closes the topmost one and the page below stays.
 * The router never hears of these entries. One whose layer has closed by itself is used for the next layer, and passed over on
 * the way back and forward.
 */
@Injectable({ providedIn: 'root' })
export class LayerHistory extends PathLocationStrategy {
  /** From the lowest to the topmost. */
  readonly layers: Layer[] = [];
  /** Asks whether the page may be left for an address; null where it never asks. */
  pageQuestion: (url: string) => LeaveQuestion | null = () => null;

  private readonly browser = inject(PlatformLocation);
  private place = this.firstPlace();
  /** What the page last wrote; nothing while the browser's own address says it. */
  private written?: { state: unknown; url: string };
  private returning?: { at: number; done: () => void; timer: ReturnType<typeof setTimeout> };
  private passing?: ReturnType<typeof setTimeout>;
  private isStepping = false;
  private isAllowed = false;

  /** The addresses of the pages that Back leads to, the next one last. A dialog with an address counts as a page. */
  get earlier(): string[] {
    return this.place.before.map(({ url }) => url);
  }

  /** Gives each open layer its entry, unless the history is just moving. */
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
    // A page that has just come back may lie under a dialog that opened on the way.
    setTimeout(() => this.enterLayers());
  }

  override back(): void {
    this.historyGo(-1);
  }

  /** Counts pages, not layers. */
  override historyGo(steps = 0): void {
    const { at, page, before } = this.place;
    super.historyGo(steps < 0 ? (before.at(steps)?.at ?? page + steps) - at : steps);
  }

  override onPopState(listener: Listener): void {
    super.onPopState((event) => {
      if (event.type !== 'popstate' || this.isForPage((event as PopStateEvent).state)) listener(event);
    });
  }

  /** Marked at once: the program may leave its first address before it has shown a page. */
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

  /** The entry of the page's topmost open layer, or the page's own. */
  private get topPlace(): number {
    const { page } = this.place;
    return Math.max(page, ...this.openLayers.map(({ at = page }) => at));
  }

  private isForPage(state: unknown): boolean {
    clearTimeout(this.passing);
    const from = this.place;
    const isAllowed = this.isAllowed;
    this.isAllowed = false;
    // The browser itself makes an entry for a link to another part of the page.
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
    // Dialogs that stay open over the page to come get a new entry there.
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
      // The layers of these entries are gone: the step is meant for what lies below. A second one may be on its way.
      // A list that had nothing to offer may still open, and needs another entry then.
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

  /** The address stays while a question is open: the step is taken back, and made again after a yes. */
  private asksFirst(from: Place): boolean {
    const { at } = this.place;
    const isForward = at > from.at;
    const [before, after] = [this.shownAddress, this.path(true)].map(dialogsIn);
    // Forward may lead to a dialog over the one that is open now, which stays with what was typed in it.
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
        // Meanwhile a save may have led back by itself.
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

  /** A page may have changed its address, a filter's for example, while a layer lay over it. */
  private showAddress(): void {
    const { written } = this;
    if (written && this.prepareExternalUrl(written.url) !== this.path(true))
      this.replaceState(written.state, '', written.url, '');
  }

  private get shownAddress(): string {
    return this.written?.url ?? this.path(true);
  }
}
