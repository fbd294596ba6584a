import { Injectable } from '@angular/core';
import type { PublicLayoutComponent } from './public-layout.component';

const LARGE = '1024px';

/** Gives a page that holds more than a form the room it needs. */
@Injectable({ providedIn: 'root' })
export class PublicLayoutStyleService {
  /** The class and the top margin (a CSS length) go to the frame around the page; switched off, all is as before. */
  fitLargePage(layout: PublicLayoutComponent, on: boolean, pageClass = '', marginTop?: string): void {
    const css = { 'background-color': 'unset', ...(marginTop && { 'margin-top': marginTop }) };
    layout.model.additionalStyles.set(on ? { maxWidth: LARGE, pageClass, css } : {});
  }
}
