import { DOCUMENT, inject, Injectable, NgZone } from '@angular/core';
import { Router } from '@angular/router';
import { Actions } from '../constants/actions';
import { Connection } from '../data/connection';
import { Layers } from '../layers/layers';
import { TranslateService } from '../translate/translate.service';
import { App, Toast } from './device-groups';

/** So long after the first press a second one closes the app. */
const TIME_TO_CONFIRM = 3000;

/** The phone's Back closes the uppermost thing: the sign of a lost connection, a dialog, the menu that lies over the page, the page, and at last the app. */
@Injectable({ providedIn: 'root' })
export class NativeBackButtonService {
  private readonly connection = inject(Connection);
  private readonly router = inject(Router);
  private readonly layers = inject(Layers);
  private readonly translate = inject(TranslateService);
  private readonly document = inject(DOCUMENT);
  private readonly zone = inject(NgZone);
  private confirmToClose = false;

  async init(): Promise<void> {
    await App.backButton(() => this.zone.run(() => this.goBack()));
  }

  private goBack(): void {
    if (
      // Before the first page there is nothing below it.
      (this.router.navigated && this.connection.hidePanel()) ||
      this.layers.closeTop() ||
      this.click('[navbar-toggler][aria-expanded=true]') ||
      // After a sign-out, the pages before it lead only to the sign-in again.
      (!this.router.url.includes(Actions.Account.loginUrl) && this.click('[back-btn]:not(.hidden-animated)'))
    )
      return;
    if (this.confirmToClose) {
      this.layers.askBeforeReload(() => void App.exitApp());
      return;
    }
    void Toast.show({ text: this.translate.instant('common.pressOnceAgainToExit') });
    this.confirmToClose = true;
    setTimeout(() => (this.confirmToClose = false), TIME_TO_CONFIRM);
  }

  private click(selector: string): boolean {
    const element = this.document.querySelector<HTMLElement>(selector);
    element?.click();
    return !!element;
  }
}
