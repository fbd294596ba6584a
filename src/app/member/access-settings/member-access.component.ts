import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject, Injector, ViewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, of, switchMap } from 'rxjs';
import { type PlaceholderField, sentText } from '@app/communication';
import { PlaceholderPickerComponent, SmsCounterComponent } from '@app/communication/screens';
import { withOwnChanges } from '@app/core/base/own-changes';
import { objectDeepCopy } from '@app/core/base/values';
import { Actions } from '@app/core/constants/actions';
import { FormFields } from '@app/core/constants/fields';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { settings as program } from '@app/core/settings/settings';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { joinAddress } from '@app/core/utilities/join-address';
import { nextRender } from '@app/core/utilities/next-render';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { EditorComponent } from '@app/shared/editor/editor.component';
import { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { UnsavedChanges } from '@app/shared/guards/unsaved-changes';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { LinkFieldComponent } from '@app/shared/qr-code/link-field.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { AccessSwitch, isLocked, settle, templateFaults, turn } from './access-rules';
import { MemberAccessChurchSettingsComponent } from './church-settings.component';
import { MemberAccessSettingsDto, MemberAccessSettingsVm } from './member-access-settings.records';
import { MemberAccessSettingsService } from './member-access-settings.service';

const SMS_VARIABLES = [FormFields.userName, FormFields.loginUrl, FormFields.password];
const USUAL_DAYS_AHEAD = 30;

function variablesOf(names: readonly string[]): PlaceholderField[] {
  return names.map((name) => name.replace(/^\[|\]$/g, '')).map((name) => ({ Key: name, Value: name, Description: `[${name}]` }));
}

/** What an administrator decides about the member area. */
@Component({
  selector: 'pn-member-access',
  imports: [
    EditorComponent,
    FormsModule,
    IconComponent,
    LinkFieldComponent,
    MatInputModule,
    MatSlideToggle,
    MemberAccessChurchSettingsComponent,
    MobileActionDirective,
    NgTemplateOutlet,
    NumericComponent,
    PlaceholderPickerComponent,
    SelectComponent,
    SmsCounterComponent,
    TranslatePipe,
  ],
  templateUrl: './member-access.component.html',
  styleUrl: './member-access.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberAccessComponent implements GuardedPage {
  readonly model = {
    settingsViewModel: null as MemberAccessSettingsVm | null,
    /** As saved, not as edited. */
    isEnableNewMembers: false,
    emailVariables: [] as PlaceholderField[],
    thanksVariables: [] as PlaceholderField[],
    smsVariables: variablesOf(SMS_VARIABLES),
  };

  protected readonly user = inject(Globals).currentUserSettingsVm!;
  protected readonly navigation = inject(PnNavigation);
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly templateFaults = templateFaults;
  protected readonly helpCenter = program.links.helpCenter;
  private readonly service = inject(MemberAccessSettingsService);
  private readonly translate = inject(TranslateService);
  private readonly modals = inject(PnModalService);
  private readonly injector = inject(Injector);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private changes?: UnsavedChanges;
  private opened?: MemberAccessSettingsDto;
  @ViewChild(MemberAccessChurchSettingsComponent) private readonly church!: MemberAccessChurchSettingsComponent;

  constructor() {
    this.requests.load(this.service.getMemberAccess(), (loaded) => {
      if (!loaded) return;
      settle(loaded.Model);
      // A church that never used them has none of these texts.
      for (const name of [
        'InvitationEmailSubject',
        'InvitationEmailBody',
        'InvitationSmsText',
        'RegisterThanksTemplate',
      ] as const)
        loaded.Model[name] ??= '';
      this.model.settingsViewModel = loaded;
      this.model.emailVariables = variablesOf(loaded.EmailAvailableVariables);
      this.model.thanksVariables = variablesOf(loaded.RegisterThanksMsgVariables);
      this.announce(loaded.Model);
      // The church's form takes the record over while the page is drawn.
      void nextRender(this.injector).then(() => {
        this.changes = new UnsavedChanges(() => this.body);
        this.opened = objectDeepCopy(this.body);
      });
    });
  }

  save(): void {
    if (!this.church.isFormValid()) return;
    const { body } = this;
    const fault = Object.values(templateFaults(body)).find(Boolean);
    if (fault) {
      // The text may lie in a section that is hidden.
      new NotificationsUtility().showMessage(this.translate.instant(fault), 'error');
      return this.host.querySelector('.fault')?.scrollIntoView({ block: 'center' });
    }
    const request = this.service.getMemberAccess().pipe(
      switchMap((stored) => {
        // As it was when it was shown.
        if (stored) settle(stored.Model);
        return this.service.saveMemberAccessSettings(withOwnChanges(this.opened!, body, stored?.Model ?? body));
      }),
    );
    this.requests.save(request, () => {
      this.announce(body);
      this.changes?.saved();
      this.opened = objectDeepCopy(body);
    });
  }

  canDeactivate(): Observable<boolean> {
    return this.changes?.canDeactivate() ?? of(true);
  }

  protected isOn(name: AccessSwitch): boolean {
    return this.settings[name];
  }

  protected isLocked(name: AccessSwitch): boolean {
    return isLocked(this.settings, name);
  }

  protected turn(name: AccessSwitch, isOn: boolean): void {
    turn(this.settings, name, isOn);
  }

  protected get signUpLink(): string {
    const { FullDomainName, IsRootService, CurrentChurchServiceId, Language } = this.user;
    const language = this.settings.EnableCustomRegistration
      ? `/${this.translate.getLanguageOptions(Language)?.shortCode ?? 'en'}`
      : '';
    return joinAddress(FullDomainName, `${language}/Register${IsRootService ? '' : `/${CurrentChurchServiceId}`}`);
  }

  /** Its length is then unknown. */
  protected get hasSmsVariable(): boolean {
    return SMS_VARIABLES.some((name) => this.settings.InvitationSmsText.includes(name));
  }

  protected addToSms(variable: string, field: HTMLTextAreaElement): void {
    field.setRangeText(variable, field.selectionStart, field.selectionStart, 'end');
    this.settings.InvitationSmsText = field.value;
    field.focus();
  }

  protected fillDaysAhead(): void {
    this.settings.UpcomingEventsDurationInDays ||= USUAL_DAYS_AHEAD;
  }

  protected openMemberRole(roleId: number): void {
    this.modals.openModal(`${Actions.Account.UsersRoles.roleDetailsUrl}/${roleId}`);
  }

  private announce({ EnableNewMembers, EnableCustomRegistration }: MemberAccessSettingsDto): void {
    this.model.isEnableNewMembers = EnableNewMembers;
    this.user.IsCustomRegistrationEnabled = EnableCustomRegistration;
  }

  private get settings(): MemberAccessSettingsDto {
    return this.model.settingsViewModel!.Model;
  }

  private get body(): MemberAccessSettingsDto {
    const { settings } = this;
    return {
      ...settings,
      InvitationEmailSubject: settings.InvitationEmailSubject.trim(),
      InvitationSmsText: sentText(settings.InvitationSmsText.trim()),
      UpcomingEventsDurationInDays: settings.UpcomingEventsDurationInDays || USUAL_DAYS_AHEAD,
      ChurchInfoDto: this.church.getFormValue(),
    };
  }
}
