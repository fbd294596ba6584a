import { DestroyRef, Directive, inject, output } from '@angular/core';
import { Layers } from '@app/core/layers/layers';

/** On a panel that fills the screen without being a dialog, and is drawn only while it is open: Back closes it. */
@Directive({ selector: '[pnLayer]' })
export class LayerDirective {
  /** Back was pressed: close the panel. */
  readonly pnLayer = output<void>();

  constructor() {
    const remove = inject(Layers).add({ back: () => this.pnLayer.emit(), isOpen: () => true });
    inject(DestroyRef).onDestroy(remove);
  }
}
