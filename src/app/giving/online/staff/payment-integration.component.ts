/*
 * Lets staff connect a PayPal or Stripe account for givings, or disconnect the present one. PayPal
 * is settled in the dialog with a business email. Stripe takes the browser away from the app, and
 * the page is later opened again with a `code` in its query, which `ngOnInit` picks up and sends
 * on. The component never alters the connected account it shows: it reports through its two
 * outputs, and the host has to pass in new inputs.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  EventEmitter,
  inject,
  Input,
  OnInit,
  Output,
  TemplateRef,
} from '@angular/core';
import type { NgForm } from '@angular/forms';
import { FormsModule } from '@angular/forms';
import type { MatDialogRef } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { GivingAccountType } from '@app/core/enums/enums';
import { beginConnection, endConnection } from '@app/core/guards/payment-provider-return';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { Globals } from '@app/core/state/globals';
import { SELECT } from '@app/shared/controls/option-list/choose-by-typing.directive';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { DialogActionsComponent } from '@app/shared/dialogs/dialog-actions.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { EmailRuleDirective } from '@app/shared/form-directives/email-rule.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { GivingService } from '../giving.service';

/** Connects the church's account at a payment provider. Opened with a code, it reports once that is dealt with. */
@Component({
  selector: 'pn-payment-integration',
  imports: [
    DialogActionsComponent,
    EmailRuleDirective,
    FormsModule,
    IconComponent,
    MatInputModule,
    SELECT,
    ModalTemplateComponent,
    TranslatePipe,
  ],
  template: `<div class="intro">
      <span class="emblem"><pn-icon icon="money-check-alt" /></span>
      <p [innerHTML]="'integration.paymentIntegrationDesc' | translate"></p>
    </div>
    @if (connectedAccountId) {
      <div class="details">
        @if (connectedAccountType === providers.Stripe) {
          <div>
            {{ 'integration.provider' | translate }}{{ 'common.colon' | translate }} <pn-icon icon="stripe-s" />
            <strong> {{ 'integration.stripePayment' | translate }}</strong>
          </div>
          {{ 'integration.paymentAccountName' | translate: { name: connectedAccountId } }}
        } @else if (connectedAccountType === providers.Paypal) {
          <div>
            {{ 'integration.provider' | translate }}{{ 'common.colon' | translate }} <pn-icon icon="paypal" />
            <strong> {{ 'integration.payPal' | translate }}</strong>
          </div>
          {{ 'common.labelled' | translate: { label: 'common.Email' | translate, value: connectedAccountId } }}
        }
      </div>
    }
    <div class="buttons">
      @if (connectedAccountId) {
        <button type="button" class="btn btn-outline-danger" (click)="disconnect()">
          {{ 'integration.disconnect' | translate }}
        </button>
      } @else {
        <button type="button" class="btn btn-primary" (click)="configure(editor)">{{ 'giving.configure' | translate }}</button>
      }
    </div>
    <ng-template #editor>
      <pn-modalTemplate customClose (onclose)="dialog?.close()">
        <ng-container ngProjectAs="[title]">{{ 'integration.paymetProvider' | translate }}</ng-container>
        <form #form="ngForm" content class="d-grid" (ngSubmit)="integrate(form)">
          <mat-form-field>
            <mat-label>{{ 'integration.provider' | translate }}</mat-label>
            <mat-select [(value)]="provider">
              <mat-option [value]="providers.Paypal">{{ 'integration.payPal' | translate }}</mat-option>
              @if (offersStripe) {
                <mat-option [value]="providers.Stripe">{{ 'integration.stripePayment' | translate }}</mat-option>
              }
            </mat-select>
          </mat-form-field>
          @if (provider === providers.Paypal) {
            <mat-form-field>
              <mat-label>{{ 'giving.businessEmail' | translate }}</mat-label>
              <input matInput name="email" type="email" required pnEmailRule [(ngModel)]="businessEmail" />
              <mat-error>{{ (businessEmail ? 'global.InvalidEmailAddress' : 'global.RequiredEmail') | translate }}</mat-error>
            </mat-form-field>
          }
        </form>
        <pn-dialog-actions
          actions
          actionKey="integration.integrate"
          [isBusy]="requests.isSaving"
          (cancelled)="dialog?.close()"
          (confirmed)="integrate(form)"
        />
      </pn-modalTemplate>
    </ng-template>`,
  styleUrl: '../../../shared/card-layout/_connection.scss',
  host: { class: 'd-flex flex-column flex-grow-1 gap-3' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PaymentIntegrationComponent implements OnInit {
  /**
   * Decides between the two buttons: null, undefined and an empty string all count as not
   * connected and offer `configure`. For Stripe it is shown as the account's name, for PayPal as
   * its email.
   */
  @Input() connectedAccountId?: string | null;
  /**
   * Chooses which details are shown beside the id; a type other than the two providers leaves that
   * box empty.
   */
  @Input() connectedAccountType?: GivingAccountType | null;
  /** False when the page was opened with a code that this tab didn't ask for. */
  @Output() readonly paymentConnected = new EventEmitter<boolean>(true);
  /**
   * The host must clear `connectedAccountId` on this event, or the disconnect button stays. Unlike
   * `paymentConnected`, it is delivered synchronously.
   */
  @Output() readonly connectionRemoved = new EventEmitter<void>();

  protected readonly providers = GivingAccountType;
  /**
   * Read once, when the component is created. If the user's settings are missing by then, the
   * negation of undefined gives true and Stripe is offered.
   */
  protected readonly offersStripe = !inject(Globals).currentUserSettingsVm?.IsInsideEgypt;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  /**
   * This and `businessEmail` belong to the component and not to the dialog, so what was entered
   * before a cancel is there again when the dialog is reopened.
   */
  protected provider = GivingAccountType.Paypal;
  protected businessEmail = '';
  /**
   * Kept because the template's close and cancel handlers and `integrate` have to close a dialog
   * that `configure` opened.
   */
  protected dialog?: MatDialogRef<unknown>;
  private readonly service = inject(GivingService);
  private readonly dialogs = inject(DialogService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly location = inject(LocationUtility);

  /**
   * Handles the return from Stripe; an ordinary visit has no `code` and ends here without any
   * event. `paymentConnected` is an asynchronous emitter, so an event sent during initialisation
   * reaches the host after the current change detection, where the host may change its state
   * without an error.
   */
  ngOnInit(): void {
    const { code, begun } = this.route.snapshot.queryParams;
    if (!code) return;
    // Navigating to the same route without query parameters drops `code` and `begun` from the
    // address, so a reload doesn't send the code a second time. `replaceUrl` keeps the old address
    // out of the history as well. Both values were already read from the snapshot, and this
    // happens before the check so that a refused code disappears too.
    void this.router.navigate([], { relativeTo: this.route, replaceUrl: true });
    if (!endConnection(begun)) return this.paymentConnected.emit(false);
    // Also handed over as `notSaved`, so true means that this tab's own code has been dealt with,
    // not that the account is now connected.
    const report = () => this.paymentConnected.emit(true);
    this.requests.save(this.service.connectStripeAccount(code), report, { notSaved: report });
  }

  protected configure(editor: TemplateRef<unknown>): void {
    this.dialog = this.dialogs.openTemplate(editor, 'md');
  }

  /**
   * Reached both by submitting the form, as with Enter, and by the dialog's confirm button. Stripe
   * goes first because its choice shows no email field, so there is nothing to validate.
   */
  protected integrate(form: NgForm): void {
    if (this.provider === GivingAccountType.Stripe) return this.leaveForStripe();
    // The confirm button lies outside the form, so pressing it doesn't submit the form. An
    // untouched empty email would then stop the method below without its message being shown.
    form.control.markAllAsTouched();
    if (!form.valid) return;
    this.requests.save(this.service.connectPaypalAccount(this.businessEmail.trim()), () => {
      // Delivery is asynchronous, so `close` has been called by the time the host hears of the
      // connection.
      this.paymentConnected.emit(true);
      this.dialog?.close();
    });
  }

  /**
   * The request is passed as a function, so it isn't created here but left to `confirmAndSave`,
   * which gets the question along with it.
   */
  protected disconnect(): void {
    const question = { msgKey: 'integration.confirmDisconnectPayment', actionKey: 'integration.disconnect' };
    this.requests.confirmAndSave(
      question,
      () => this.service.disconnectAccount(),
      () => this.connectionRemoved.emit(),
    );
  }

  /**
   * Sets out on the round trip that `ngOnInit` completes. The dialog isn't closed here, since
   * setting the address leaves the whole page.
   */
  private leaveForStripe(): void {
    this.requests.ask(this.service.getConnectStripeUrl(), (address) => {
      if (!address) return;
      // Starts with `&state=`, so the address from the service must already contain a query. The
      // state holds this page's own address with the value of `beginConnection` as `begun`, the
      // parameter that `ngOnInit` hands to `endConnection` on return.
      this.location.href = `${address}&state=${this.location.origin}${this.location.pathname}?begun=${beginConnection()}`;
    });
  }
}
