import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { ScriptService } from '@app/core/scripts/script.service';
import { UrlFactoryService } from '@app/core/services/url-factory.service';
import { isLoaded } from '@app/core/start/until-loaded';
import { Globals } from '@app/core/state/globals';
import { escapeHtml } from '@app/core/translate/escape-values';
import { TranslateService } from '@app/core/translate/translate.service';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { SELECT } from '@app/shared/controls/option-list/choose-by-typing.directive';
import { askToConfirm } from '@app/shared/dialogs/loaded-dialogs';
import { DecimalFieldDirective } from '@app/shared/directives/decimal-field.directive';
import { TypeOverDirective } from '@app/shared/directives/type-over.directive';
import { leadToField } from '@app/shared/forms/first-fault';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { UnsavedChanges } from '@app/shared/guards/unsaved-changes';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { SafePipe } from '@app/shared/pipes/safe.pipe';
import { LoadFailureComponent } from '@app/shared/requests/load-failure.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { StripeSelectPaymentComponent } from '../../payment-methods/stripe-select-payment.component';
import { GivingService } from '../giving.service';
import { GivingHeaderComponent } from './giving-header.component';
import { GivingOnlineManager } from './giving-online.manager';
import { GivingOnlineModel, type SummaryLine } from './giving-online.model';
import { RecurrentSettingsComponent } from './recurrent-settings.component';

/** The page on which anyone gives. */
@Component({
  imports: [
    DecimalFieldDirective,
    FormsModule,
    GivingHeaderComponent,
    IconComponent,
    LoadFailureComponent,
    MatInputModule,
    SELECT,
    MatSlideToggle,
    NgTemplateOutlet,
    PnCurrencyPipe,
    RecurrentSettingsComponent,
    SafePipe,
    StripeSelectPaymentComponent,
    TranslatePipe,
    TypeOverDirective,
  ],
  providers: [PnCurrencyPipe],
  templateUrl: './giving-online.component.html',
  styleUrl: './giving-online.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GivingOnlineComponent implements GuardedPage {
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly query = inject(UrlUtility);
  private readonly navigation = inject(PnNavigation);
  private readonly globals = inject(Globals);
  private readonly texts = inject(TranslateService);

  readonly requests = new ScreenRequests(inject(DestroyRef));
  readonly model = new GivingOnlineModel(
    this.route.paramMap.get('serviceId'),
    inject(AuthService).isLoggedIn,
    this.query.getParameterByName('isEmbed') === 'true',
  );
  private readonly changes = new UnsavedChanges(() => [this.model.selectedFunds, this.model.comments]);
  protected readonly manager: GivingOnlineManager = new GivingOnlineManager(
    this,
    inject(GivingService),
    inject(UrlFactoryService),
  );

  /** Comes with the payment, a moment after the first fund was added. */
  private readonly summary = viewChild<ElementRef<HTMLElement>>('summary');
  /** A page without the card provider's script still takes bank accounts and saved methods. */
  protected readonly isPaymentReady = signal(false);
  protected readonly hasPayment = isLoaded(() => import('../../payment-methods/stripe-select-payment.component'));
  protected readonly hasThanks = isLoaded(() => import('@app/shared/pipes/safe.pipe'));

  constructor() {
    afterRenderEffect(() => {
      this.manager.fundsAdded();
      this.summary()?.nativeElement.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
    });
    const scripts = inject(ScriptService);
    const goOn = () => this.isPaymentReady.set(true);
    afterNextRender(() => scripts.loadScripts('stripe').subscribe({ next: goOn, error: goOn }));
    this.model.isChargeSubmitted = this.query.getParameterByName('st').toLowerCase() === 'completed';
    this.manager.load();
    if (this.route.queryParams['stt'])
      void inject(Router).navigate([], { queryParams: { stt: null }, queryParamsHandling: 'merge', replaceUrl: true });
  }

  canDeactivate(): boolean | Observable<boolean> {
    // Whoever leaves while the gift is charged doesn't see that it was made, and gives again.
    if (this.manager.attempts.isRunning) return false;
    return this.model.isChargeSubmitted || this.changes.canDeactivate();
  }

  protected goHome(): void {
    void this.navigation.navigateByUrl(this.globals.currentUserSettingsVm?.Menu.DashboardUrl ?? '/');
  }

  /** An amount that was typed but not added is in no sum, so it is added or deleted first. */
  protected pay(picker: StripeSelectPaymentComponent, amount: HTMLInputElement): void {
    this.model.isAmountForgotten = !!amount.value;
    if (!amount.value) return this.manager.giveWith(picker);
    this.model.showsAmountError = false;
    this.goTo(amount);
  }

  protected goTo(amount: HTMLInputElement): void {
    leadToField(amount);
    amount.select();
  }

  protected confirmRemoval(line: SummaryLine): void {
    const msg = `${this.texts.instant('giving.confirmDeleteFund')}<br>${escapeHtml(line.description)}`;
    askToConfirm({ msg }, (isConfirmed) => {
      if (isConfirmed) this.manager.removeLine(line);
    });
  }
}
