import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import type { NgForm } from '@angular/forms';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { GivingAccountType } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { Globals } from '@app/core/state/globals';
import { joinAddress } from '@app/core/utilities/join-address';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { EditorComponent } from '@app/shared/editor/editor.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { CopyQrComponent } from '@app/shared/qr-code/copy-qr.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { HelpModalService } from '@app/shell';
import { GivingService } from '../giving.service';
import { type GivingFundOption, type GivingSettingsDto, type OnlineGivingSettingsDto } from '../giving-records';
import { PaymentIntegrationComponent } from './payment-integration.component';

const DEFAULT_ACH_FEE = 0.8;
const FRAME =
  'height="768" frameborder="0" scrolling="auto" loading="lazy" style="border-width: 0px; width:100% !important; max-height:70vh!important;"';

/** Where staff connect the payment provider and say what the giving page offers. */
@Component({
  imports: [
    CopyQrComponent,
    EditorComponent,
    FormsModule,
    IconComponent,
    MatCheckbox,
    MatInputModule,
    MatSelectModule,
    MatSlideToggle,
    NumericComponent,
    PaymentIntegrationComponent,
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
export class OnlineGivingSettingsComponent extends BaseComponent {
  private readonly church = inject(Globals).currentUserSettingsVm;
  private readonly service = inject(GivingService);
  private readonly pages = inject(PnNavigation);
  protected readonly help = inject(HelpModalService);
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly isGivingAvailable = !this.church?.IsInsideEgypt;
  protected readonly onlineGivingUrl = joinAddress(
    this.church?.FullDomainName,
    '/Giving/',
    String(this.church?.CurrentChurchServiceId),
  );
  protected readonly onlineGivingEmbedUrl = `<iframe src="${this.onlineGivingUrl}?isEmbed=true" ${FRAME}></iframe>`;
  protected settings?: OnlineGivingSettingsDto;
  protected selectedEmailVariable = '';
  protected showsErrors = false;

  constructor() {
    super('OnlineGivingSettingsComponent');
    this.clearBodyContentWithoutSkeleton();
    if (!inject(ActivatedRoute).snapshot.queryParams['code']) this.load(false);
  }

  protected get displayAchOptions(): boolean {
    return this.settings?.ConnectedAccountType === GivingAccountType.Stripe && this.settings.IsAchSupported;
  }

  protected faultsOf(model: GivingSettingsDto) {
    return {
      funds: !model.Funds.some((fund) => fund.IsAvailableForGiving),
      fees: model.AskToCoverFees && !model.GivingPercentageFee && !model.GivingFeeAmount,
      achFee: this.displayAchOptions && model.AskToCoverFees && model.IsAchGivingEnabled && !model.GivingAchPercentageFee,
      thanks: !model.ThanksMsg,
      template: !model.EmailTemplate,
    };
  }

  /** Right after connecting, the page counts as switched on, and the first save makes it so. */
  protected load(isJustConnected: boolean): void {
    this.requests.load(this.service.getSettings(), (settings) => {
      if (!settings) return;
      settings.Model.GivingAchPercentageFee ||= DEFAULT_ACH_FEE;
      settings.Model.IsEnabled ||= isJustConnected;
      this.settings = settings;
      this.showsErrors = isJustConnected;
    });
  }

  protected connectionRemoved(): void {
    Object.assign(this.settings!, { ConnectedAccountId: null, ConnectedAccountType: null });
  }

  protected toggleOnlineGiving(model: GivingSettingsDto): void {
    const isEnabled = !model.IsEnabled;
    this.requests.save(this.service.updateOnlineGivingSettingsEnabled(isEnabled), () => (model.IsEnabled = isEnabled));
  }

  protected setFundAsDefault({ Funds }: GivingSettingsDto, chosen: GivingFundOption): void {
    for (const fund of Funds) fund.IsDefaultForGiving = fund === chosen;
  }

  protected insertFormField(editor: EditorComponent): void {
    const name = this.selectedEmailVariable;
    editor.inserthtml(name.includes('[') ? name : `[${name}]`);
    this.selectedEmailVariable = '';
  }

  protected saveSettings(model: GivingSettingsDto, form: NgForm): void {
    this.showsErrors = true;
    if (!form.valid || Object.values(this.faultsOf(model)).some(Boolean)) return;
    const fees = {
      GivingPercentageFee: model.GivingPercentageFee || 0,
      GivingFeeAmount: model.GivingFeeAmount || 0,
      GivingAchPercentageFee: model.GivingAchPercentageFee || 0,
    };
    this.requests.save(this.service.updateOnlineGivingSettings({ ...model, ...fees }));
  }

  protected navigateToOnlineGiving(): void {
    void this.pages.navigateByUrl('/Core/Contributions/OnlineGiving');
  }
}
