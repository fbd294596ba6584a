import { BaseComponent } from './base-component';

/** The base of dialog components. */
export class BaseDialogComponent extends BaseComponent {}
