import { Directive } from '@angular/core';

/** A button that floats over its tab's content, in the corner where such buttons stand. */
@Directive({ selector: '[pnFabPosition]', host: { class: 'pn-fab-position' } })
export class FabPositionDirective {}
