import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject } from '@angular/core';
import type { NgForm } from '@angular/forms';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import type { ErrorStateMatcher } from '@angular/material/core';
import { MatInputModule } from '@angular/material/input';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { type Observable, switchMap } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { withOwnChanges } from '@app/core/base/own-changes';
import { objectDeepCopy } from '@app/core/base/values';
import { Actions } from '@app/core/constants/actions';
import { GivingAccountType } from '@app/core/enums/enums';
import { pressCount } from '@app/core/layers/press-count';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { joinAddress } from '@app/core/utilities/join-address';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { SELECT } from '@app/shared/controls/option-list/choose-by-typing.directive';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { EditorComponent } from '@app/shared/editor/editor.component';
import { EmailRuleDirective } from '@app/shared/form-directives/email-rule.directive';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { SteadyErrors } from '@app/shared/forms/steady-errors';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { mayLeaveTypedText, typedTextIsSaved } from '@app/shared/guards/typed-text';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { LinkFieldComponent } from '@app/shared/qr-code/link-field.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { HelpModalService } from '@app/shell';
import { GivingService } from '../giving.service';
import { type GivingFundOption, type GivingSettingsDto, type OnlineGivingSettingsDto } from '../giving-records';
import { PaymentIntegrationComponent } from './payment-integration.component';

const DEFAULT_ACH_FEE = 0.8;
const FRAME =
  'height="768" frameborder="0" scrolling="auto" loading="lazy" style="border-width: 0px; width:100% !important; max-height:70vh!important;"';

function feesOf({ GivingPercentageFee, GivingFeeAmount, GivingAchPercentageFee }: GivingSettingsDto) {
  return {
    GivingPercentageFee: GivingPercentageFee || 0,
    GivingFeeAmount: GivingFeeAmount || 0,
    GivingAchPercentageFee: GivingAchPercentageFee || 0,
  };
}

/** Where staff connect the payment provider and say what the giving page offers. */
@Component({
  imports: [
    EditorComponent,
    EmailRuleDirective,
    FormsModule,
    IconComponent,
    LinkFieldComponent,
    MatCheckbox,
    MatInputModule,
    SELECT,
    MatSlideToggle,
    MobileActionDirective,
    NoDataResultComponent,
    NumericComponent,
    PageHeaderComponent,
    PaymentIntegrationComponent,
    ScrollToInvalidControlDirective,
    TranslatePipe,
  ],
  templateUrl: './online-giving-settings.component.html',
  styles: `
    :host,
    form {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-3);
      max-width: 56rem;
    }
    h2 {
      margin-block: 0 var(--space-3);
      font-size: var(--text-l);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class OnlineGivingSettingsComponent extends BaseComponent implements GuardedPage {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly church = inject(Globals).currentUserSettingsVm;
  private readonly service = inject(GivingService);
  private readonly pages = inject(PnNavigation);
  private readonly modals = inject(PnModalService);
  protected readonly rights = inject(PermissionService).holders.contributions;
  protected readonly help = inject(HelpModalService);
  protected readonly pressCount = pressCount;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly errors = inject(SteadyErrors);
  protected readonly isGivingAvailable = !this.church?.IsInsideEgypt;
  protected readonly onlineGivingUrl = joinAddress(
    this.church?.FullDomainName,
    '/Giving/',
    String(this.church?.CurrentChurchServiceId),
  );
  protected readonly onlineGivingEmbedUrl = `<iframe src="${this.onlineGivingUrl}?isEmbed=true" ${FRAME}></iframe>`;
  protected settings?: OnlineGivingSettingsDto;
  private opened?: GivingSettingsDto;
  protected selectedEmailVariable = '';
  protected showsErrors = false;
  protected readonly shownWithTheRest: ErrorStateMatcher = {
    isErrorState: (control) => this.errors.mayShow(control, !!control?.invalid && (control.touched || this.showsErrors)),
  };

  constructor() {
    super();
    this.clearBodyContentWithoutSkeleton();
    if (!inject(ActivatedRoute).snapshot.queryParams['code']) this.load(false);
    this.requests.listen(inject(ModalCommunication).fundsChangedAnnounced$, () => this.takeNewFunds());
  }

  protected get displayAchOptions(): boolean {
    return this.settings?.ConnectedAccountType === GivingAccountType.Stripe && this.settings.IsAchSupported;
  }

  protected faultsOf(model: GivingSettingsDto) {
    return {
      funds: !(model.Funds ?? []).some((fund) => fund.IsAvailableForGiving),
      fees: model.AskToCoverFees && !model.GivingPercentageFee && !model.GivingFeeAmount,
      achFee: this.displayAchOptions && model.AskToCoverFees && model.IsAchGivingEnabled && !model.GivingAchPercentageFee,
      thanks: !model.ThanksMsg,
      template: !model.EmailTemplate,
    };
  }

  canDeactivate(): boolean | Observable<boolean> {
    return mayLeaveTypedText(this.element);
  }

  /** Right after connecting, the page counts as switched on, and the first save makes it so. */
  protected load(isJustConnected: boolean): void {
    this.requests.loadRecord(this.service.getSettings(), (settings) => {
      if (!settings) return;
      settings.Model.GivingAchPercentageFee ||= DEFAULT_ACH_FEE;
      const opened = objectDeepCopy({ ...settings.Model, ...feesOf(settings.Model) });
      settings.Model.IsEnabled ||= isJustConnected;
      this.settings = settings;
      this.opened = opened;
      this.showsErrors = isJustConnected;
    });
  }

  protected addFund(): void {
    this.modals.openModal(`${Actions.Core.Contributions.manageFundUrl}/0`);
  }

  protected connectionRemoved(): void {
    Object.assign(this.settings!, { ConnectedAccountId: null, ConnectedAccountType: null });
  }

  protected toggleOnlineGiving(model: GivingSettingsDto): void {
    const isEnabled = !model.IsEnabled;
    this.requests.save(this.service.updateOnlineGivingSettingsEnabled(isEnabled), () => {
      model.IsEnabled = this.opened!.IsEnabled = isEnabled;
    });
  }

  protected setFundAsDefault({ Funds }: GivingSettingsDto, chosen: GivingFundOption): void {
    for (const fund of Funds ?? []) fund.IsDefaultForGiving = fund === chosen;
  }

  protected insertFormField(editor: EditorComponent): void {
    const name = this.selectedEmailVariable;
    editor.inserthtml(name.includes('[') ? name : `[${name}]`);
    this.selectedEmailVariable = '';
  }

  protected saveSettings(model: GivingSettingsDto, form: NgForm): void {
    this.showsErrors = true;
    if (!form.valid || Object.values(this.faultsOf(model)).some(Boolean)) return;
    const typed = { ...model, ...feesOf(model) };
    const request = this.service.getSettings().pipe(
      switchMap((stored) => {
        if (stored) stored.Model.GivingAchPercentageFee ||= DEFAULT_ACH_FEE;
        return this.service.updateOnlineGivingSettings(withOwnChanges(this.opened!, typed, stored?.Model ?? typed));
      }),
    );
    this.requests.save(request, () => {
      this.opened = objectDeepCopy(typed);
      typedTextIsSaved(this.element);
    });
  }

  protected navigateToOnlineGiving(): void {
    void this.pages.navigateByUrl(Actions.Core.Contributions.onlineGivingUrl);
  }

  /** What was changed on the page meanwhile stays. */
  private takeNewFunds(): void {
    this.requests.load(this.service.getSettings(), (settings) => {
      const model = this.settings?.Model;
      if (!settings || !model) return;
      const shown = model.Funds ?? [];
      const isSame = (one: GivingFundOption, other: GivingFundOption): boolean =>
        one.Id ? one.Id === other.Id : one.Name === other.Name;
      model.Funds = (settings.Model.Funds ?? []).map((fund) => shown.find((known) => isSame(fund, known)) ?? fund);
    });
  }
}
