import { AfterViewInit, Directive, EventEmitter, inject, Input, OnDestroy, Output } from '@angular/core';
import { MobileActionService } from '../mobile-action/mobile-action.service';

/** On phones the header's search box takes the place of the page's own and drives it through this directive. */
@Directive({ selector: '[inputMobileSearch]', exportAs: 'quickSearch' })
export class InputMobileSearchDirective implements AfterViewInit, OnDestroy {
  @Input() placeholder = '';
  @Input() isSupportQR = false;

  /** True from the web's scan button, false from the phone's own. */
  @Output() readonly readQR = new EventEmitter<boolean>();
  /** Named like the browser's event, so that one handler hears both. */
  @Output() readonly keyup = new EventEmitter<void>();
  @Output() readonly mobileSearchValueChange = new EventEmitter<string>();

  private readonly header = inject(MobileActionService);

  ngAfterViewInit(): void {
    this.header.addInputMobileSearch(this);
  }

  ngOnDestroy(): void {
    this.header.removeInputMobileSearch();
  }

  fireKeyUp(): void {
    this.keyup.emit();
  }

  fireReadQR(isWeb: boolean): void {
    this.readQR.emit(isWeb);
  }
}
