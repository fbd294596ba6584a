import '@app/shared/forms/field-settings';
import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject, Injector, ViewChild } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { forkJoin, type Observable, of } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { Actions } from '@app/core/constants/actions';
import { QueryStrings } from '@app/core/constants/addresses';
import { SectionType } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { environment } from '@app/core/settings/environment';
import { selectAccountState } from '@app/core/state/account-state';
import { Globals } from '@app/core/state/globals';
import { TenantService } from '@app/core/tenant/tenant.service';
import { nextRender } from '@app/core/utilities/next-render';
import {
  emptyMemberVm,
  isChurchNamed,
  ManageMemberService,
  MemberAccountService,
  type MemberModel,
  MemberUtilityService,
  type MemberVm,
  type RegistrationChurchDto,
} from '@app/people';
import { MemberDataComponent } from '@app/people/member-screens';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { egyptMobileDigits } from '@app/shared/forms/validators';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { mayLeaveTypedText } from '@app/shared/guards/typed-text';
import { PnModelErrorComponent } from '@app/shared/messages/model-error.component';
import { SafePipe } from '@app/shared/pipes';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { PublicLayoutComponent } from '../layout/public-layout.component';
import { ChurchChoiceComponent } from './church-choice.component';

const UNSAVED = {
  msgKey: 'common.unSavedMsg',
  actionKey: 'common.unSavedMsgLeave',
  cancelKey: 'common.unSavedMsgCancel',
  size: 'md',
};

/** A visitor registers with the church's own profile form, alone or with the family. */
@Component({
  imports: [ChurchChoiceComponent, MemberDataComponent, PnModelErrorComponent, SafePipe, TranslatePipe],
  templateUrl: './register-family.component.html',
  styles: `
    .profile {
      margin-block-end: var(--space-3);
      padding: var(--space-3);
      border: 1px solid var(--line);
      border-radius: var(--corner-l);
      background: color-mix(in srgb, var(--surface-soft) 40%, var(--surface));
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RegisterFamilyComponent implements GuardedPage {
  @ViewChild(MemberDataComponent) private readonly profile?: MemberDataComponent;
  private readonly globals = inject(Globals);
  private readonly auth = inject(AuthService);
  private readonly accounts = inject(MemberAccountService);
  private readonly utility = inject(MemberUtilityService);
  private readonly layout = inject(PublicLayoutComponent);
  private readonly hub = inject(ModalCommunication);
  private readonly navigation = inject(PnNavigation);
  private readonly dialogs = inject(DialogService);
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly shownChurch = inject(Store).selectSignal(selectAccountState);
  private readonly churchOfAddress = inject(ActivatedRoute).snapshot.params[QueryStrings.churchId];

  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly church = new FormControl<number | null>(null, this.globals.isDiocese ? Validators.required : null);

  readonly model = {
    isChurchActiveToReg: !!this.globals.ApplicationSettings?.IsNewRegistrationEnabled,
    /** The blank record would wipe what was typed before it came. */
    isLoaded: false,
    churches: [] as RegistrationChurchDto[],
    /** The church is settled, or there is none to choose. */
    isChurchViewMode: true,
    ChurchFieldKey: inject(TenantService).labelsChurchAsBranch
      ? 'manageMemberFields.fields.branchName'
      : 'manageMemberFields.fields.Church',
    memberModalVM: emptyMemberVm(),
    customFieldsSections: [] as FieldConfig[],
    modelStateErrors: [] as string[],
    successMsg: null as string | null,
    backToHomeTransKey: this.auth.isLoggedIn ? 'register.backToHome' : 'login.logInButton',
    backToHomeDisabled: false,
    displayCancelBtn: environment.isNative,
  };

  constructor() {
    if (!this.model.isChurchActiveToReg) return;
    this.fitLayout();
    const churches = this.globals.isDiocese ? this.accounts.getAllowedChurchesForRegistration() : of([]);
    const show = ([blank, allowed]: [MemberVm | null, RegistrationChurchDto[] | null]) => {
      const fields = this.globals.UserRegistrationSettingsVm?.MemberRoleFieldsConfigurations;
      const customFieldsSections = this.utility.prepareCustomFields(null, fields);
      Object.assign(this.model, { customFieldsSections, churches: allowed ?? [], isLoaded: true });
      this.model.memberModalVM = blank ?? this.model.memberModalVM;
      this.hub.clearTempMembers();
      if (this.globals.isDiocese) this.preselectChurch();
    };
    this.requests.load(forkJoin([inject(ManageMemberService).newMember(0), churches]), show);
  }

  /** Whoever cancels has been asked already. */
  canDeactivate(): boolean | Observable<boolean> {
    return this.model.backToHomeDisabled || mayLeaveTypedText(this.element);
  }

  protected selectedChurchChanged(): void {
    const chosen = this.model.churches.find(({ Id }) => Id === this.church.value);
    if (!chosen) return;
    // At the start the form isn't drawn yet.
    void nextRender(this.injector).then(() => this.profile?.updateMemberCountry(chosen.CountryId));
  }

  protected saveMember(): void {
    this.church.markAsTouched();
    if (this.church.invalid) void this.leadToChurch();
    else this.profile?.submit(() => this.register());
  }

  protected cancelRegistration(): void {
    if (this.profile?.isModelChanged()) this.dialogs.openDefaultConfirmMsg(UNSAVED, (leaves) => leaves && this.backToHome());
    else this.backToHome();
  }

  protected backToHome(): void {
    const { globals } = this;
    const user = globals.currentUserSettingsVm;
    const language = this.translate.getCurrentLang() ?? '';
    this.model.backToHomeDisabled = true;
    if (!this.auth.isLoggedIn || !user?.Menu) return void this.navigation.directNavigateByUrl(Actions.Account.loginUrl);

    const goHome = () => void this.navigation.navigateByUrl(user.Menu!.DashboardUrl);
    if (globals.menuLang === language) return goHome();
    this.requests.ask(
      this.auth.getCurrentUserSettings(''),
      (fresh) => {
        user.Menu = fresh?.Menu ?? user.Menu;
        globals.menuLang = language;
        goHome();
      },
      goHome,
    );
  }

  /** It stands above the form, which leads to its own first field at first. */
  private async leadToChurch(): Promise<void> {
    await this.profile?.markFormAsSubmitted();
    await nextRender(this.injector);
    const place = this.element.querySelector('pn-church-choice, .pn-notice.bad');
    place?.scrollIntoView({ behavior: 'smooth', block: 'center' });
    place?.querySelector<HTMLElement>('[role=combobox]')?.focus({ preventScroll: true });
  }

  private register(): void {
    const request = this.accounts.registerFamilyMembers({
      RegistrationChurchId: this.church.value,
      FamilyMembers: this.everybody(),
    });
    this.requests.save(
      request,
      ({ ResultData }) => {
        this.model.successMsg = ResultData?.Value || this.translate.instant('forms.thanks');
        this.layout.changeMaxWidth('');
        this.hub.clearTempMembers();
      },
      { fieldErrors: (errors) => (this.model.modelStateErrors = errors) },
    );
  }

  /** The one who registers, then the family. The form's own record stays as it is, for a second try. */
  private everybody(): MemberModel[] {
    const { Model: typed } = this.model.memberModalVM;
    const family = typed.FamilyMembers ?? [];
    const person = { ...typed, FamilyMembers: [], IsMainMember: true };
    // It may become the first password, which people type without the country's code.
    if (this.globals.ApplicationSettings?.EnableUsingSsnAccess) person.Mobile = egyptMobileDigits(typed.Mobile ?? '');
    person.FamilyRole = family.find(({ IsCurrentMember }) => IsCurrentMember)?.FamilyRole ?? typed.FamilyRole;
    this.utility.getCustomFieldsValues(person, this.askedFields);
    this.utility.setDefaultValues(this.utility.formatMemberDates(person));
    const relatives = family.flatMap(({ IsCurrentMember, MemberData, FamilyRole }) =>
      !IsCurrentMember && MemberData ? [{ ...MemberData, FamilyRole }] : [],
    );
    return [person, ...relatives];
  }

  /** Without what only a church asks that was chosen before. */
  private get askedFields(): FieldConfig[] {
    const sections = this.utility.getChurchSections(this.church.value ?? 0).map(({ Id }) => Id);
    const isAsked = (field: FieldConfig) => field['SectionType'] !== SectionType.Custom || sections.includes(field['SectionId']);
    return this.model.customFieldsSections.filter(isAsked);
  }

  /** Whoever came in through a church isn't asked for it again. */
  private preselectChurch(): void {
    const { churches } = this.model;
    const ownName = this.churchOfAddress ? this.shownChurch()?.name : this.globals.ApplicationSettings?.ChurchServiceName;
    const chosen = churches.find((one) =>
      this.churchOfAddress ? isChurchNamed(one, this.churchOfAddress) : one.ChurchServiceName === ownName,
    );
    this.model.isChurchViewMode = !!chosen && chosen.ChurchServiceName === ownName;
    this.church.setValue(chosen?.Id ?? null);
    this.selectedChurchChanged();
  }

  private fitLayout(): void {
    const fit = (isOpen: boolean) => {
      this.layout.model.disableRedirectToLogin.set(isOpen || this.layout.options.isEmbed);
      this.layout.changeMaxWidth(isOpen ? '1000px' : '');
      this.layout.langSwitcher(!isOpen);
    };
    fit(true);
    inject(DestroyRef).onDestroy(() => fit(false));
  }
}
