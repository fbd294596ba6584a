import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { MobileAction } from './mobile-action';

/** A page's search box, which the header's search box drives on phones. */
export interface MobileSearchInput {
  placeholder: string;
  isSupportQR: boolean;
}

/** What the title bars of phones show for the pages and dialogs below them. */
@Injectable({ providedIn: 'root' })
export class MobileActionService {
  private readonly registered = new Map<string, MobileAction>();
  private readonly list = new BehaviorSubject<MobileAction[]>([]);
  private readonly search = new BehaviorSubject<MobileSearchInput | null>(null);
  private isWaiting = false;

  readonly actions = this.list.asObservable();
  readonly inputMobileSearch = this.search.asObservable();

  get _inputMobileSearchOptions(): MobileSearchInput | null {
    return this.search.value;
  }

  addInputMobileSearch(searchBox: MobileSearchInput): void {
    this.announce(() => this.search.next(searchBox));
  }

  removeInputMobileSearch(): void {
    this.announce(() => this.search.next(null));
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
