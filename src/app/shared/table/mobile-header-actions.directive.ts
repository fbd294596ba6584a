import { Directive, DOCUMENT, HostListener, inject, Input, OnChanges, OnDestroy } from '@angular/core';
import { deviceForm } from '@app/core/base/device-form';

/** On phones the toolbar of a table with selected rows takes the place of the page's header. */
@Directive({ selector: '[pnMobileHeaderActions]' })
export class MobileHeaderActionsDirective implements OnChanges, OnDestroy {
  @Input({ alias: 'pnMobileHeaderActions', required: true }) count = 0;

  private readonly document = inject(DOCUMENT);
  private isSwapped = false;

  @HostListener('window:resize')
  ngOnChanges(): void {
    this.swap(this.count > 0 && (deviceForm.isMobile() || deviceForm.isIpadPortrait()));
  }

  ngOnDestroy(): void {
    this.swap(false);
  }

  private swap(isSwapped: boolean): void {
    if (isSwapped === this.isSwapped) return;
    this.isSwapped = isSwapped;
    this.document.querySelector('header')?.classList.toggle('hide-header', isSwapped);
  }
}
