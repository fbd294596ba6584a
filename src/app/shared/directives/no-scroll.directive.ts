import { Directive } from '@angular/core';

/** The mouse wheel over a number field changes neither its value nor the page's place. */
@Directive({ selector: '[pnNoScroll]', host: { '(wheel)': '$event.preventDefault()' } })
export class NoScrollDirective {}
