import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { FabChildDirective } from './fab-child.directive';

/** A page's main button, as the floating button stands for it. */
export interface FabAction {
  id: string;
  name: string;
  clickFn: () => void;
  /** What the button offers instead of doing something itself. */
  children?: readonly FabChildDirective[] | null;
}

/** Holds the one action that floats: the button that registered last. */
@Injectable({ providedIn: 'root' })
export class FloatingActionButtonService {
  private readonly actions = new BehaviorSubject<FabAction | null>(null);
  private _action: FabAction | null = null;
  readonly action = this.actions.asObservable();

  add(action?: FabAction | null): void {
    this.update(action);
    if (action) this.updateActions();
  }

  /** The floating button hears of it with the next `updateActions`. */
  update(action?: FabAction | null): void {
    this._action = action ?? null;
  }

  remove(): void {
    this.update(null);
    this.updateActions();
  }

  updateActions(): void {
    this.actions.next(this._action);
  }
}
