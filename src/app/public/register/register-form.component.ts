/*
 * Loads the countries, checks what is typed and posts it along one of two routes chosen by
 * `isLoggedIn`. Submitting stops at an invalid control and waits while the address is still being
 * checked. Both routes then share one sender, which shows refusals and marks the form pristine
 * before anything navigates. That flag ties sending to leaving, because a pristine form may be
 * left without a question. A guest ends on another page, a signed-in user with the `added` event.
 */
import '@app/shared/dialogs/overlay-settings';
import '@app/shared/forms/field-settings';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  OnInit,
  Output,
} from '@angular/core';
import { AbstractControl, FormControl, NonNullableFormBuilder, ReactiveFormsModule, ValidationErrors } from '@angular/forms';
import { Validators as Standard } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, first, map, Observable, of, tap } from 'rxjs';
import { AccountService } from '@app/core/api/account.service';
import { Address } from '@app/core/constants/fields';
import { SHORTEST_PHONE } from '@app/core/constants/limits';
import { isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import { MenuService } from '@app/core/menu/menu.service';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { environment } from '@app/core/settings/environment';
import { settings } from '@app/core/settings/settings';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PhoneNumberDirective } from '@app/shared/form-directives/phone-number.directive';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { Validators } from '@app/shared/forms/validators';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { mayLeaveTypedText } from '@app/shared/guards/typed-text';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnModelErrorComponent } from '@app/shared/messages/model-error.component';
import { PasswordStrengthComponent } from '@app/shared/password-strength/password-strength.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { type RegisterFormDto, RegisterFormService, type SignUpCountry } from './register-form.service';

/** In the order of their numbers, from 1. */
const SOURCES = [
  'register.howHearAboutUs.searchedOnline',
  'register.howHearAboutUs.sponsoredAd',
  'register.howHearAboutUs.referredBySomeone',
  'register.howHearAboutUs.comparisonWebsite',
  'register.howHearAboutUs.sawAnotherChurchUsingVerezezo',
  'register.howHearAboutUs.socialMedia',
  'register.howHearAboutUs.YouContactedMe',
  'register.otherSource',
];
/** The side menu lists no more church services than these. */
const MOST_IN_MENU = 6;

/**
 * Joins both rule sets into a new array on each call, so the three name controls don't share one.
 */
const nameRules = () => [...Validators.requiredValidators, ...Validators.notContainUrl];

/** Signs a new church up with its first user; for a signed-in user it adds a ministry. */
@Component({
  selector: 'pn-register',
  imports: [
    IconComponent,
    MatInputModule,
    PasswordStrengthComponent,
    PhoneNumberDirective,
    PnModelErrorComponent,
    ReactiveFormsModule,
    RouterLink,
    ScrollToInvalidControlDirective,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './register-form.component.html',
  styles:
    'a { text-decoration: underline; } :host { display: block; } :host(:not(.in-dialog)) { max-inline-size: 30rem; margin-inline: auto; }',
  host: { '[class.in-dialog]': 'isLoggedIn' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RegisterFormComponent implements GuardedPage, OnInit {
  /**
   * Left undefined it counts as a guest: the sign-up route is taken, the referral id is read from
   * the address, and the host keeps its 30rem limit.
   */
  @Input() isLoggedIn?: boolean;
  /** The ministry exists: the dialog around the form is to close. */
  @Output() readonly added = new EventEmitter<void>();

  protected readonly navigation = inject(PnNavigation);
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly links = settings.links;
  private readonly location = inject(LocationUtility);
  private readonly service = inject(RegisterFormService);
  private readonly account = inject(AccountService);
  private readonly globals = inject(Globals);
  private readonly menu = inject(MenuService);
  private readonly hub = inject(ModalCommunication);
  private readonly translate = inject(TranslateService);
  private readonly route = inject(ActivatedRoute);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * With `as const` each `field` stays a literal type instead of a plain string, so it can name a
   * control of the form under type checking.
   */
  protected readonly names = [
    { field: 'MeetingName', labelKey: 'register.MeetingName', autocomplete: 'organization', width: 'col-12', length: 250 },
    { field: 'FirstName', labelKey: 'register.FirstName', autocomplete: 'given-name', width: 'col-md-6', length: 100 },
    { field: 'SecondName', labelKey: 'member.lastName', autocomplete: 'family-name', width: 'col-md-6', length: 100 },
  ] as const;
  /**
   * The country is locked only when the settings say Egypt and the build is production; missing
   * settings leave it open. Sources are numbered from their position plus one, so `searchedOnline`
   * gets 1 and `otherSource` gets 8, which keeps 0 free for no answer.
   */
  protected readonly model = {
    countries: [] as SignUpCountry[],
    modelStateErrors: [] as string[],
    passwordInputFocus: false,
    showPassword: false,
    IsStandaloneEnabled: !!this.globals.ApplicationSettings?.IsStandaloneEnabled,
    isAllowedToChangeCountry: !(this.globals.ApplicationSettings?.IsInsideEgypt && environment.production),
    howHearAboutUsListOptions: SOURCES.map((key, index) => ({ Key: index + 1, Value: this.translate.instant(key) })),
  };
  /**
   * `CountryId` stays 0 and `Mobile` is merely required until the countries have loaded. The
   * address updates on blur, so its server check runs when the field is left and not at each
   * keystroke.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    CountryId: 0,
    MeetingName: ['', nameRules()],
    FirstName: ['', nameRules()],
    SecondName: ['', nameRules()],
    Mobile: ['', Standard.required],
    LoginUserEmail: new FormControl('', {
      nonNullable: true,
      updateOn: 'blur',
      validators: Validators.emailRequiredValidator,
      // Angular calls this only after the synchronous validators pass, so an address they reject
      // causes no request.
      asyncValidators: (control) => this.validateEmailNotTaken(control),
    }),
    LoginUserPassword: ['', Validators.getPasswordValidators(false)],
    HowHearAboutUs: 0,
  });

  /**
   * An empty answer leaves no countries and `CountryId` 0. The country must be set before the
   * mobile rules are renewed, since they read it. Setting it from code doesn't make the form
   * dirty, so an untouched form can still be left freely.
   */
  ngOnInit(): void {
    this.requests.load(this.service.initRegistrationPage(), (page) => {
      this.model.countries = page?.AllCountriesWithDefaultselected ?? [];
      this.form.controls.CountryId.setValue(this.model.countries.find((country) => country.IsDefault)?.Key ?? 0);
      this.updateMobileValidations();
    });
  }

  canDeactivate(): boolean | Observable<boolean> {
    return this.form.pristine || mayLeaveTypedText(this.element);
  }

  /**
   * Must run after each change of the country, or the number is judged by the former country's
   * rules.
   */
  protected updateMobileValidations(): void {
    const { CountryId, Mobile } = this.form.controls;
    const rules =
      CountryId.value === Address.egyptCountryId ? Validators.egyptMobileValidators : [Standard.minLength(SHORTEST_PHONE)];
    // `setValidators` replaces the whole set, so `required` has to be repeated; `minLength` alone
    // accepts an empty value. The new rules take effect on the present number only through
    // `updateValueAndValidity`.
    Mobile.setValidators([Standard.required, ...rules]);
    Mobile.updateValueAndValidity();
  }

  /**
   * Setting a value reruns the control's validators, so text without outer spaces is left alone.
   */
  protected trim(control: FormControl<string>): void {
    if (control.value !== control.value.trim()) control.setValue(control.value.trim());
  }

  /**
   * Asks the controls one by one because a group with a pending child reports PENDING even if
   * another child is invalid, and `form.invalid` would then be false.
   */
  protected signUp(): void {
    // Whoever is led to an empty name types it now: the end of the check below would send half of it.
    if (Object.values(this.form.controls).some(({ invalid }) => invalid)) return;
    // A click that takes the focus from the address comes before the address's check has ended.
    if (this.form.pending) {
      // The first status other than PENDING starts the method again from the top, so an address
      // found to be taken is stopped by the check for invalid controls.
      this.requests.listen(this.form.statusChanges.pipe(first((status) => status !== 'PENDING')), () => this.signUp());
      return;
    }
    // Outer spaces are cut from the copy that is sent, not from the controls. A guest's referral
    // id is the `id` of the route, or null if the route has none.
    const typed = this.form.getRawValue();
    const body: RegisterFormDto = {
      ...typed,
      MeetingName: typed.MeetingName.trim(),
      FirstName: typed.FirstName.trim(),
      SecondName: typed.SecondName.trim(),
      Mobile: typed.Mobile.trim(),
      LoginUserPassword: typed.LoginUserPassword.trim(),
      ReferralChurchServiceId: this.isLoggedIn ? null : this.route.snapshot.paramMap.get('id'),
      UseCurrentServiceInfo: false,
    };
    if (this.isLoggedIn)
      this.send(this.service.addChurchServiceToUser(body), ({ RedirectAction }) => this.showMinistry(RedirectAction));
    else
      this.send(this.service.signUp(body), ({ RedirectAction, ResultData }) => {
        // Without a page to go to, the visitor stays on the form, although it is already pristine.
        if (!RedirectAction) return undefined;
        const page = this.location.getUrlWithoutServiceId(RedirectAction);
        return this.navigation.directNavigateByUrl(
          this.location.addServiceIdWhereNeeded(page, String(ResultData.ChurchServiceId)),
        );
      });
  }

  /**
   * The `tap` runs before `accepted`, so the form is pristine by the time a callback navigates and
   * `canDeactivate` doesn't hold the visitor back.
   */
  private send<Data>(request: Observable<JsonActionResult<Data>>, accepted: (answer: JsonActionResult<Data>) => unknown): void {
    const told = request.pipe(
      tap((answer) => {
        // The answer leads to another page, which is no loss.
        if (isAccepted(answer) || answer.RedirectAction) this.form.markAsPristine();
        // From here on the answer is a refusal. Field errors get no notification, as they reach
        // `modelStateErrors` through `fieldErrors`; a refusal with a redirect shows its message
        // and then navigates too.
        if (isAccepted(answer)) return;
        if (answer.Type !== 'modelStateError') new NotificationsUtility().showMessage(answer.Message, 'error');
        if (answer.RedirectAction) void this.navigation.navigate(answer.RedirectAction);
      }),
    );
    this.requests.save(told, accepted, { fieldErrors: (errors) => (this.model.modelStateErrors = errors) });
  }

  private showMinistry(route: string | null): void {
    // With 5 entries in the menu the app reloads once the dialog has closed; with 6 the dialog
    // just closes. The subscription has to stand before `added` is emitted, or the closing could
    // be announced with nobody listening.
    if (this.menu.menuChurchServicesInfo.length < MOST_IN_MENU)
      this.hub.modalClosingFinishedAnnounced$.pipe(first()).subscribe(() => this.globals.reloadApp(route));
    this.added.emit();
  }

  /** Without an answer the form isn't held up: the service checks the address again when it is sent. */
  private validateEmailNotTaken({ value }: AbstractControl<string>): Observable<ValidationErrors | null> {
    // A true `ResultData` means the address is free and gives no error; false or null gives
    // `emailTaken`.
    return this.account.registerationEmailAvailable(value).pipe(
      map(({ ResultData: isFree }) => (isFree ? null : { emailTaken: true })),
      catchError(() => of(null)),
    );
  }
}
