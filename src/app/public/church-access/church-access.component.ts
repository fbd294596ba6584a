import '@app/shared/forms/field-settings';
import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import type { Subscription } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { Storages } from '@app/core/constants/storage-keys';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { environment } from '@app/core/settings/environment';
import { settings } from '@app/core/settings/settings';
import { WINDOW } from '@app/core/settings/window';
import { updateAccountSettings } from '@app/core/state/account-state';
import { Globals } from '@app/core/state/globals';
import { LocalStoreManager } from '@app/core/storage/local-store-manager';
import { ChurchAccessService, ChurchSearchItem, FindMyChurchResult } from '@app/core/tenant/church-access.service';
import { MarkAsteriskHiddenDirective } from '@app/shared/form-directives/mark-asterisk-hidden.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { churchSite } from './church-site';

/** Finds a church and takes the visitor to its site; a diocese lists its churches at once. */
@Component({
  selector: 'pn-church-access',
  imports: [
    IconComponent,
    MarkAsteriskHiddenDirective,
    MatInputModule,
    NoDataResultComponent,
    ReactiveFormsModule,
    SrcDirective,
    TranslatePipe,
  ],
  providers: [FormModel],
  templateUrl: './church-access.component.html',
  styleUrl: './church-access.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChurchAccessComponent implements OnInit {
  private readonly service = inject(ChurchAccessService);
  private readonly globals = inject(Globals);
  private readonly navigation = inject(PnNavigation);
  private readonly localStore = inject(LocalStoreManager);
  private readonly store = inject(Store);
  private readonly window = inject(WINDOW);
  private search?: Subscription;

  protected readonly domain = settings.hosts.productionDomain;
  readonly model = {
    churchAccessForm: inject<FormModel<{ churchId: string }>>(FormModel),
    isDiocese: this.globals.isDiocese,
    /** None before the first answer. */
    churches: null as ChurchSearchItem[] | null,
    isSearching: false,
  };

  constructor() {
    this.initForm();
  }

  ngOnInit(): void {
    const { isDiocese } = this.model;
    // The site of one church has no others.
    if (this.globals.ApplicationSettings?.IsStandaloneEnabled && !isDiocese) {
      void this.navigation.navigateByUrl(Actions.Account.loginUrl, null, true, false, true);
      return;
    }
    if (isDiocese) this.onSubmit(true);
    this.store.dispatch(updateAccountSettings(null, null));
  }

  initForm(): void {
    this.model.churchAccessForm.createForm({ churchId: '' });
    this.model.churchAccessForm.updateValidators('churchId', Validators.requiredValidators);
  }

  /** `force` searches with an empty field too. */
  onSubmit(force = false): void {
    if (!force && !this.model.churchAccessForm.isValid) return;
    const { churchId } = this.model.churchAccessForm.value;
    this.search?.unsubscribe();
    this.model.isSearching = true;
    this.search = this.service.checkIfChurchNameFound(churchId).subscribe((found) => this.showFound(found, churchId));
    this.search.add(() => (this.model.isSearching = false));
  }

  goToChurch(id: string, webAddress = ''): void {
    if (this.model.isDiocese) this.openGuestPage(id);
    else if (environment.isNative) void this.startAppFor(id.toLowerCase());
    else this.globals.location.href = webAddress || churchSite(id, this.window.location);
  }

  private showFound(found: FindMyChurchResult | null, searched: string): void {
    if (found?.IsTenant) this.goToChurch(searched, found.TenantWebUrl ?? '');
    else this.model.churches = found?.Churches ?? [];
  }

  private openGuestPage(id: string): void {
    const church = this.model.churches?.find((one) => one.Id === id);
    this.store.dispatch(updateAccountSettings(church?.Name ?? null, church?.PhotoPath ?? null));
    void this.navigation.navigateByUrl(`/${id}/guest`);
  }

  /** The phone app belongs to one church at a time, so it starts anew. */
  private async startAppFor(clientId: string): Promise<void> {
    this.localStore.setItemToLocalStorage(Storages.PnClientIdKey, clientId);
    await this.localStore.setItemToLocalStorageAsync(Storages.PnClientIdKey, clientId);
    this.globals.location.href = this.globals.location.origin;
  }
}
