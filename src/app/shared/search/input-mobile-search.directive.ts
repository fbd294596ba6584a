import { AfterViewInit, Directive, ElementRef, EventEmitter, inject, Input, OnDestroy, Output } from '@angular/core';
import { MobileActionService, MobileSearchInput } from '../mobile-action/mobile-action.service';

/** On phones the header's search box takes the place of the page's own and drives it through this directive. */
@Directive({ selector: '[inputMobileSearch]', exportAs: 'quickSearch' })
export class InputMobileSearchDirective implements MobileSearchInput, AfterViewInit, OnDestroy {
  @Input() placeholder = '';
  @Input() isSupportQR = false;

  /** True from the web's scan button, false from the phone's own. */
  @Output() readonly readQR = new EventEmitter<boolean>();
  /** Named like the browser's event, so that one handler hears both. */
  @Output() readonly keyup = new EventEmitter<void>();
  @Output() readonly mobileSearchValueChange = new EventEmitter<string>();

  private readonly header = inject(MobileActionService);
  private readonly host = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  get text(): string {
    return this.host.value;
  }

  ngAfterViewInit(): void {
    this.header.addInputMobileSearch(this);
  }

  ngOnDestroy(): void {
    this.header.removeInputMobileSearch(this);
  }

  fireKeyUp(): void {
    this.keyup.emit();
  }

  fireReadQR(isWeb: boolean): void {
    this.readQR.emit(isWeb);
  }
}
