import { Directive, ElementRef, inject, Input } from '@angular/core';
import { IconReference } from '../icon/icon-drawing';

/** One of the actions behind a page's main button. */
@Directive({ selector: '[fabChild]', exportAs: 'fabChild' })
export class FabChildDirective {
  /** A translation key. */
  name?: string;
  icon?: IconReference;
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  @Input() set fabChild({ name, icon }: { name: string; icon?: IconReference }) {
    this.name = name;
    this.icon = icon;
  }
}
