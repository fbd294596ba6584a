import { Directive, inject, ViewContainerRef } from '@angular/core';

/** The place in which a routed dialog creates its page. */
@Directive({ selector: '[ad-modal-component]' })
export class ModalComponentHostDirective {
  readonly viewContainerRef = inject(ViewContainerRef);
}
