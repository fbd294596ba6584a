import { Directive } from '@angular/core';

/** For a button inside something that can itself be clicked. */
@Directive({ selector: '[click-stop-propagation]', host: { '(click)': '$event.stopPropagation()' } })
export class ClickStopPropagationDirective {}
