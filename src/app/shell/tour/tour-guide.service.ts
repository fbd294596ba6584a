import { inject, Injectable } from '@angular/core';
import { Store } from '@ngrx/store';
import type { Driver, DriveStep, PopoverDOM } from 'driver.js';
import { firstValueFrom, skip, Subscription } from 'rxjs';
import { ScreenWidth } from '@app/core/constants/limits';
import { Storages } from '@app/core/constants/storage-keys';
import { Layers } from '@app/core/layers/layers';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { ScriptService } from '@app/core/scripts/script.service';
import { settings } from '@app/core/settings/settings';
import { WINDOW } from '@app/core/settings/window';
import { selectWindow } from '@app/core/start/store/events';
import { Globals } from '@app/core/state/globals';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { TranslateService } from '@app/core/translate/translate.service';
import { MAIN_TOUR_SELCTOR, TourClick, TourStep, tourSteps, WALKING } from './tour-steps';

/** The menu needs it to open the page and the group that a step points at. */
const AFTER_CLICKS = 200;

/** Shows a new administrator around: the dashboard, then what to set up first. */
@Injectable({ providedIn: 'root' })
export class TourGuideService {
  isTourOpened = false;
  private readonly localStorage = inject(LocalStorageWrapper);
  private readonly globals = inject(Globals);
  private readonly memberSecurity = inject(MemberSecurityService);
  private readonly scripts = inject(ScriptService);
  private readonly store = inject(Store);
  private readonly translate = inject(TranslateService);
  private readonly window = inject(WINDOW);
  private readonly layers = inject(Layers);
  private tour!: Driver;
  private resizing?: Subscription;
  private closeLayer?: () => void;

  get isEligibleToSeeTourGuide(): boolean {
    const isExcluded = this.globals.currentUserSettingsVm?.CurrentChurchServiceId === settings.churchServiceWithoutTour;
    return this.window.innerWidth >= ScreenWidth.tabletView && this.memberSecurity.isAdminOrOwner() && !isExcluded;
  }

  checkShowTourGuide(): void {
    const isDismissed = this.localStorage.get<boolean>(Storages.dismissTourGuide) === true;
    if (!isDismissed && !this.isTourOpened && this.isEligibleToSeeTourGuide) void this.startTour();
  }

  async startTour(): Promise<void> {
    this.isTourOpened = true;
    try {
      const [{ driver }] = await Promise.all([import('driver.js'), firstValueFrom(this.scripts.loadCssFile('tour'))]);
      this.tour = driver({
        steps: tourSteps.map((step) => this.describe(step)),
        popoverClass: 'pn-tour',
        closeBtnLabel: this.translate.instant('common.close'),
        smoothScroll: true,
        scrollIntoView: { block: 'center', inline: 'center' },
        disableActiveInteraction: true,
        overlayClickBehavior: 'none',
        popoverOffset: 12,
        overlayOpacity: 0.5,
        stagePadding: 0,
        stageRadius: 2,
        onDestroyed: () => this.end(),
      });
      this.tour.drive();
      this.closeLayer = this.layers.add({ back: () => this.tour.destroy(), isOpen: () => this.isTourOpened });
      // The steps' places are gone with the old width; the present size doesn't count.
      this.resizing = this.store
        .select(selectWindow)
        .pipe(skip(1))
        .subscribe(() => this.tour.destroy());
    } catch (failure) {
      this.isTourOpened = false;
      throw failure;
    }
  }

  private end(): void {
    this.resizing?.unsubscribe();
    this.closeLayer?.();
    this.localStorage.set(Storages.dismissTourGuide, true);
    this.isTourOpened = false;
  }

  private describe(step: TourStep): DriveStep {
    const { target, group, side = 'end', title, count, text, article } = step;
    const link = article && settings.links[article];
    const more = link
      ? ` <a href="${link}" target="_blank" rel="noopener">${this.translate.instant('tourGuide.learnMore')}</a>`
      : '';
    return {
      element: target && (() => this.findVisible(target) ?? this.findVisible(group)!),
      popover: {
        title: this.translate.instant(title, { count }),
        description: this.translate.instant(text) + more,
        side: (side === 'end') === this.translate.isLtr ? 'right' : 'left',
        onPopoverRender: (popover) => this.drawButtons(popover, step),
        onNextClick: () => this.go('next', step),
        onPrevClick: () => this.go('back', step),
      },
    };
  }

  private drawButtons({ footerButtons }: PopoverDOM, step: TourStep): void {
    const buttons = (step.buttons ?? WALKING).map(({ text, cssClass, action }) => {
      const button = footerButtons.ownerDocument.createElement('button');
      button.type = 'button';
      button.className = `btn btn-sm ${cssClass}`;
      button.textContent = this.translate.instant(text);
      button.addEventListener('click', () => (action === 'exit' ? this.tour.destroy() : this.go(action, step)));
      return button;
    });
    footerButtons.replaceChildren(...buttons);
  }

  private go(direction: 'next' | 'back', step: TourStep): void {
    const move = direction === 'next' ? this.tour.moveNext : this.tour.movePrevious;
    const clicks = step[direction];
    clicks?.forEach((click) => this.click(click));
    if (clicks) setTimeout(move, AFTER_CLICKS);
    else move();
  }

  private click(click: TourClick): void {
    if ('page' in click) return this.find(`${selectorOf(click.page)} a`)?.click();
    const header = this.find(selectorOf(click.group));
    if (header && (header.getAttribute('aria-expanded') === 'true') !== click.isOpen) header.click();
  }

  private findVisible(target = ''): HTMLElement | undefined {
    const element = this.find(selectorOf(target));
    const isVisible = element?.getClientRects().length && this.window.getComputedStyle(element).visibility === 'visible';
    return isVisible ? element : undefined;
  }

  private find(selector: string): HTMLElement | null {
    return this.window.document.querySelector(selector);
  }
}

function selectorOf(target: string): string {
  return `[${MAIN_TOUR_SELCTOR}="${target}"]`;
}
