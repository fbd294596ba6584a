import { AfterViewInit, Directive, ElementRef, inject, Input, OnDestroy } from '@angular/core';
import type { FabChildDirective } from './fab-child.directive';
import { FloatingActionButtonService } from './floating-action-button.service';

let actionIdentifier = 0;

/** Marks a page's main button. On phones the floating button stands for it; write the attribute `fab-button` beside it. */
@Directive({ selector: '[fabBtn]' })
export class FabBtnDirective implements AfterViewInit, OnDestroy {
  @Input() children?: readonly FabChildDirective[] | null;
  private readonly id = `floating-btn-${++actionIdentifier}`;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly floatingButton = inject(FloatingActionButtonService);

  ngAfterViewInit(): void {
    const { id, host, children } = this;
    this.floatingButton.add({ id, name: host.textContent?.trim() ?? '', clickFn: () => this.click(), children });
  }

  ngOnDestroy(): void {
    this.floatingButton.remove();
  }

  click(): void {
    if (!this.children?.length) this.host.click();
  }
}
