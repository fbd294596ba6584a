import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { PublicLayoutComponent } from './public-layout.component';
import { PublicLayoutStyleService } from './public-layout-style.service';

/** Widens the public frame for the pages below its route, which then need not know of the frame. */
@Component({ imports: [RouterOutlet], template: '<router-outlet />', changeDetection: ChangeDetectionStrategy.Eager })
export class LargePageComponent {
  constructor() {
    const [layout, style] = [inject(PublicLayoutComponent), inject(PublicLayoutStyleService)];
    style.fitLargePage(layout, true);
    inject(DestroyRef).onDestroy(() => style.fitLargePage(layout, false));
  }
}
