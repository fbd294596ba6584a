import '@app/shared/forms/field-settings';
import { ChangeDetectionStrategy, Component, ElementRef, inject, OnInit } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '@app/core/auth/auth.service';
import { QueryStrings } from '@app/core/constants/addresses';
import { Storages } from '@app/core/constants/storage-keys';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { ErrorReporter } from '@app/core/reporting/error-reporter';
import { environment } from '@app/core/settings/environment';
import { settings } from '@app/core/settings/settings';
import { BrandedAppService } from '@app/core/start/branded-app.service';
import { Globals } from '@app/core/state/globals';
import { LocalStoreManager } from '@app/core/storage/local-store-manager';
import { TranslateService } from '@app/core/translate/translate.service';
import { MarkAsteriskHiddenDirective } from '@app/shared/form-directives/mark-asterisk-hidden.directive';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnModelErrorComponent } from '@app/shared/messages/model-error.component';
import { CreateAccountBtnComponent } from '../create-account/create-account-btn.component';
import { PublicLayoutComponent } from '../layout/public-layout.component';
import { userNameKey } from '../user-name-key';
import { LoginManager } from './login.manager';
import { LoginRequest, LoginService } from './login.service';

const EMPTY: LoginRequest = { UserName: '', Password: '', RememberMe: true, ReturnUrl: null, ServiceId: null };

/** Signs a person in and goes on to the page that they wanted. */
@Component({
  selector: 'pn-login',
  imports: [
    CreateAccountBtnComponent,
    IconComponent,
    MarkAsteriskHiddenDirective,
    MatInputModule,
    PnModelErrorComponent,
    ReactiveFormsModule,
    RouterLink,
    ScrollToInvalidControlDirective,
    TranslatePipe,
  ],
  providers: [FormModel],
  templateUrl: './login.component.html',
  styleUrl: './login.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LoginComponent implements OnInit {
  readonly auth = inject(AuthService);
  readonly loginService = inject(LoginService);
  readonly navigation = inject(PnNavigation);
  readonly store = inject(Store);
  readonly translate = inject(TranslateService);

  protected readonly domain = settings.hosts.productionDomain;
  private readonly location = inject(LocationUtility);
  private readonly globals = inject(Globals);
  private readonly localStore = inject(LocalStoreManager);
  private readonly brandedApp = inject(BrandedAppService);
  private readonly errors = inject(ErrorReporter);
  private readonly layout = inject(PublicLayoutComponent, { optional: true });
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly route = inject(ActivatedRoute);
  private readonly form = inject<FormModel<LoginRequest>>(FormModel);
  protected readonly manager = new LoginManager(this);

  readonly model = this.initModel();

  initModel() {
    this.form.createForm(EMPTY);
    this.form.updateValidators('UserName', Validators.requiredValidators);
    this.form.updateValidators('Password', Validators.requiredValidators);
    return {
      formModel: this.form,
      loginUser: EMPTY,
      modelStateErrors: [] as string[],
      disableLoginBtn: false,
      showPassword: false,
      /** The church that the phone app was opened for. */
      clientId: environment.isNative ? this.localStore.getData<string>(Storages.PnClientIdKey) : null,
    };
  }

  ngOnInit(): void {
    if (!this.globals.ApplicationSettings) this.loadSettings();
  }

  signIn(): void {
    this.takeFilledIn('UserName');
    this.takeFilledIn('Password');
    if (this.model.disableLoginBtn || !this.form.isValid) return;
    this.model.loginUser = { ...this.form.value, ...this.wishedPage() };
    this.manager.login();
  }

  togglePassword(): void {
    this.model.showPassword = !this.model.showPassword;
  }

  /** Starts the phone app anew, without a church. */
  async logoutFromClientId(): Promise<void> {
    this.localStore.deleteData(Storages.PnClientIdKey);
    await this.localStore.deleteDataAsync(Storages.PnClientIdKey);
    this.location.href = this.location.origin;
  }

  isBrandedApp(): boolean {
    return this.brandedApp.get !== null;
  }

  protected get userNameKey(): string {
    return userNameKey(this.globals.ApplicationSettings);
  }

  protected get isDiocese(): boolean {
    return this.globals.isDiocese;
  }

  /** On the site of one church there is no other to look for. */
  protected get canFindChurch(): boolean {
    const isOwnSite = this.globals.ApplicationSettings?.IsStandaloneEnabled && !this.isDiocese;
    return !isOwnSite && !this.route.snapshot.params[QueryStrings.churchId];
  }

  /** Some browsers fill in what they remember without telling the form. */
  private takeFilledIn(name: 'UserName' | 'Password'): void {
    const text = this.element.querySelector<HTMLInputElement>(`[formControlName=${name}]`)?.value.trim();
    if (text && !this.model.loginUser[name]) this.form.getControl(name).setValue(text);
  }

  private wishedPage(): Pick<LoginRequest, 'ReturnUrl' | 'ServiceId'> {
    const url = this.route.snapshot.queryParamMap.get(QueryStrings.returnUrl);
    if (!url) return { ReturnUrl: null, ServiceId: null };
    return { ReturnUrl: this.location.getUrlWithoutServiceId(url), ServiceId: this.location.getServiceIdFromUrl(url) };
  }

  /** The page that should have loaded the settings was left too early. */
  private loadSettings(): void {
    this.errors.report('The login page opened without ApplicationSettings.');
    this.auth.getUserStateVm().subscribe(({ ApplicationSettings, AppStoreLinks }) => {
      this.globals.ApplicationSettings = ApplicationSettings ?? null;
      this.globals.appStoreLinks = AppStoreLinks;
      this.layout?.showChurch();
    });
  }
}
