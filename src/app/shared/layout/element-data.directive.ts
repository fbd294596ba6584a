import { AfterViewInit, Directive, ElementRef, EventEmitter, inject, Input, Output } from '@angular/core';

export interface ElementData<T = any> {
  element: HTMLElement;
  data: T;
}

/** Ties a value to an element and hands out both once the element is there. */
@Directive({ selector: '[elementData]', exportAs: 'elementData' })
export class ElementDataDirective<T = any> implements AfterViewInit {
  @Input({ required: true }) elementData!: T;
  @Output() readonly afterInit = new EventEmitter<ElementData<T>>();
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  ngAfterViewInit(): void {
    this.afterInit.emit({ element: this.element, data: this.elementData });
  }
}
