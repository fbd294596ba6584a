import { ChangeDetectionStrategy, Component } from '@angular/core';

/** Shown for a moment, without changing the address, so that the page before it is built anew. */
@Component({ selector: 'pn-empty-page', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class EmptyPageComponent {}
