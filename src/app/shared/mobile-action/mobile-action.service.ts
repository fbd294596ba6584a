import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { MobileAction } from './mobile-action';

/** A page's search box, which the header's search box drives on phones. */
export interface MobileSearchInput {
  placeholder: string;
  isSupportQR: boolean;
  /** What the page is filtered by. */
  text: string;
}

/** What the title bars of phones show for the pages and dialogs below them. */
@Injectable({ providedIn: 'root' })
export class MobileActionService {
  private readonly registered = new Map<string, MobileAction>();
  private readonly list = new BehaviorSubject<MobileAction[]>([]);
  /** The last one counts: when a dialog closes, the box of the page below it is driven again. */
  private searchBoxes: MobileSearchInput[] = [];
  private readonly search = new BehaviorSubject<MobileSearchInput | null>(null);
  private isWaiting = false;

  readonly actions = this.list.asObservable();
  readonly inputMobileSearch = this.search.asObservable();

  get _inputMobileSearchOptions(): MobileSearchInput | null {
    return this.search.value;
  }

  addInputMobileSearch(searchBox: MobileSearchInput): void {
    this.setSearchBoxes([...this.searchBoxes, searchBox]);
  }

  removeInputMobileSearch(searchBox: MobileSearchInput): void {
    this.setSearchBoxes(this.searchBoxes.filter((one) => one !== searchBox));
  }

  /** Adds an action, or replaces the one with the same id. */
  set(action: MobileAction): void {
    this.registered.set(action.id, action);
    this.announceActions();
  }

  remove(id: string): void {
    this.registered.delete(id);
    this.announceActions();
  }

  private setSearchBoxes(boxes: MobileSearchInput[]): void {
    this.searchBoxes = boxes;
    this.announce(() => {
      const last = this.searchBoxes.at(-1) ?? null;
      if (last !== this.search.value) this.search.next(last);
    });
  }

  private announceActions(): void {
    if (this.isWaiting) return;
    this.isWaiting = true;
    this.announce(() => {
      this.isWaiting = false;
      this.list.next([...this.registered.values()]);
    });
  }

  /** Buttons register while the page is being drawn, when the header above it is already done. */
  private announce(tell: () => void): void {
    queueMicrotask(tell);
  }
}
