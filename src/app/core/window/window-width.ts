import { inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { deviceForm } from '../base/device-form';
import { ScreenWidth } from '../constants/limits';
import { WINDOW } from '../settings/window';

type Test = (window: Window) => boolean;

/** What "narrow" means to the parts of the screen that draw themselves differently there. */
const NARROW = {
  /** A row of tabs takes the place of the side menu. */
  tabs: ({ innerWidth }) => innerWidth < ScreenWidth.tabletView,
  /** The opened side menu lies over the page instead of beside it. */
  menu: ({ innerWidth }) => innerWidth <= ScreenWidth.menuModeMaxSize,
  /** The header shows one short title in its middle. */
  title: ({ innerWidth }) => innerWidth < ScreenWidth.tabletView || deviceForm.isIpadPortrait(),
  /** A page's filter lies behind the header's button; only its search box stays in the page. */
  filter: ({ innerWidth }) => innerWidth < ScreenWidth.desktopView,
  /** The header's search box drives the page's own; the device counts here, however its window lies. */
  search: ({ screen }) => screen.width < ScreenWidth.tabletView,
} satisfies Record<string, Test>;

/** The window's width as one signal for the whole program. */
@Injectable({ providedIn: 'root' })
export class WindowWidth {
  private readonly window = inject(WINDOW);
  private readonly width = signal(this.window.innerWidth);
  readonly pixels = this.width.asReadonly();

  constructor() {
    fromEvent(this.window, 'resize')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.width.set(this.window.innerWidth));
  }

  isNarrowFor(part: keyof typeof NARROW): boolean {
    this.width();
    return NARROW[part](this.window);
  }
}
