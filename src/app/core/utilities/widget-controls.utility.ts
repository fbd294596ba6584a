import { Injectable } from '@angular/core';
import type { AbstractControl } from '@angular/forms';

/** Lets code that knows only an element's id, such as a dialog, have the widget on that element read its data again. */
@Injectable({ providedIn: 'root' })
export class WidgetControlsUtility {
  private readonly reloads = new Map<string, () => void>();

  /** A calendar or chart announces itself while it is on the page; the answer takes it back. */
  announceWidget(id: string, reload: () => void): () => void {
    this.reloads.set(id, reload);
    return () => {
      if (this.reloads.get(id) === reload) this.reloads.delete(id);
    };
  }

  /** Does nothing when the widget isn't on the page. */
  reloadControlData(id: string): void {
    this.reloads.get(id)?.();
  }

  refreshChart(id: string): void {
    this.reloadControlData(id);
  }

  /** After a change of the first of two dates: the second one never lies before it. */
  fromChanged(to: AbstractControl, from: AbstractControl): void {
    if (isLater(from.value, to.value)) to.setValue(from.value);
  }

  /** After a change of the second of two dates: the first one never lies after it. */
  toChanged(from: AbstractControl, to: AbstractControl): void {
    if (isLater(from.value, to.value)) from.setValue(to.value);
  }
}

function isLater(from: Date | null, to: Date | null): boolean {
  return !!from && !!to && from > to;
}
