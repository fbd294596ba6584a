import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { Storages } from '../constants/storage-keys';
import { LocationUtility } from '../navigation/location.utility';
import { environment } from '../settings/environment';
import { WINDOW } from '../settings/window';
import { BrandedAppService } from '../start/branded-app.service';
import { fadeOutLoadingView } from '../start/loading-view';
import { LocalStoreManager } from '../storage/local-store-manager';
import { sharedSite } from './shared-site';

/** The page for an address that names no church. No language is known for it, so its texts are English. */
@Component({
  selector: 'pn-invalid-tenant',
  template: `
    <main lang="en" dir="ltr">
      <img src="assets/images/wrong-address-white-background.jpg" width="1400" height="1040" alt="" loading="lazy" />
      <div>
        <h1>Wrong address</h1>
        <p>
          There is no church at this web addres Please check the web address you typed to ensure it was typed correctly. If you
          need help feel free to connect the Verezezo support or go to
          <a href="/" (click)="goToHome(); $event.preventDefault()">home page</a>.
        </p>
      </div>
    </main>
  `,
  styles: `
    :host {
      display: grid;
      place-items: center;
      min-block-size: 100dvh;
      padding: var(--space-4);
      background: #fff;
    }

    main {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: center;
      gap: var(--space-5);
    }

    img {
      flex: 1 1 20rem;
      max-inline-size: min(700px, 100%);
      block-size: auto;
    }

    div {
      flex: 1 1 20rem;
      max-inline-size: 32rem;
    }

    p {
      font-size: var(--text-xl);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class InvalidTenantComponent implements OnInit {
  private readonly location = inject(LocationUtility);
  private readonly brandedApp = inject(BrandedAppService);
  private readonly store = inject(LocalStoreManager);
  private readonly window = inject(WINDOW);

  ngOnInit(): void {
    fadeOutLoadingView();
  }

  /** Only a branded app knows its church for sure; anywhere else the wrong one is forgotten first. */
  async goToHome(): Promise<void> {
    if (!this.brandedApp.get) {
      this.store.deleteData(Storages.PnClientIdKey);
      await this.store.deleteDataAsync(Storages.PnClientIdKey);
    }
    this.location.href = environment.isNative ? '/' : sharedSite(this.window.location);
  }
}
