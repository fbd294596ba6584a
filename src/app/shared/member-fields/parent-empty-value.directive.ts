import { Directive, EventEmitter, Input } from '@angular/core';

/** A form that switches between showing and editing; empty values show as dashes only while it shows. */
@Directive({ selector: '[parentEmptyValue]' })
export class ParentEmptyValueDirective {
  readonly stateChanges = new EventEmitter<boolean>();
  private isShowing = false;

  @Input('parentEmptyValue') set isView(isView: boolean) {
    if (isView === this.isShowing) return;
    this.isShowing = isView;
    this.stateChanges.emit(isView);
  }

  get isView(): boolean {
    return this.isShowing;
  }
}
