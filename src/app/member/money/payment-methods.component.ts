import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { PaymentSettingStatus } from '@app/core/enums/enums';
import { Utility } from '@app/core/native/device-groups';
import { WebsiteHandOff } from '@app/core/navigation/website-hand-off';
import { type MemberPaymentSettingDto, MemberPaymentSettingService, type MemberPaymentsVm } from '@app/giving';
import { ListPaymentMethodsComponent, PaymentMethodDialogs } from '@app/giving/member-screens';
import { FabBtnDirective } from '@app/shared/floating-action/fab-btn.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';

/** The member's saved cards and bank accounts. An address that names an unverified one leads straight to verifying it. */
@Component({
  imports: [FabBtnDirective, IconComponent, ListPaymentMethodsComponent, TranslatePipe],
  template: `
    @if (payer?.CanAddPayment) {
      <div class="d-flex justify-content-end mb-md-3">
        <button type="button" class="btn btn-primary" fab-button fabBtn (click)="add(payer!)">
          <pn-icon icon="plus" />{{ 'payments.addPaymentMethod' | translate }}
        </button>
      </div>
    }
    <pn-list-payment-methods
      [methods]="methods"
      [displayDeleteAction]="true"
      (verifyMethod)="verify($event)"
      (deleteMethod)="delete($event)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PaymentMethodsComponent {
  protected payer?: MemberPaymentsVm;
  protected methods?: MemberPaymentSettingDto[];
  private readonly service = inject(MemberPaymentSettingService);
  private readonly dialogs = inject(PaymentMethodDialogs);
  private readonly website = inject(WebsiteHandOff);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  constructor() {
    const { paymentId } = inject(ActivatedRoute).snapshot.params;
    this.list(() => {
      const named = this.methods?.find(({ ScrambledId }) => ScrambledId === paymentId);
      if (named?.Status === PaymentSettingStatus.Unverified) this.verify(named);
    });
    if (Utility.isIOS) this.requests.listen(this.website.cameBack, () => this.list());
  }

  protected add(payer: MemberPaymentsVm): void {
    // An iPhone's app isn't at an https address, and the card provider serves no other page.
    if (Utility.isIOS) {
      this.requests.listen(this.website.open(), () => {});
      return;
    }
    const dialog = this.dialogs.add({
      canUseAchPayment: payer.CanUseAch,
      givingAccountId: payer.GivingAccountId,
      currency: payer.Currency,
      firstName: payer.FirstName,
      lastName: payer.LastName,
      email: payer.Email,
    });
    this.requests.listen(dialog, ({ paymentCustomer, createPaymentCustomerDto: { FirstName, LastName, Email } }) => {
      this.methods = [...(this.methods ?? []), paymentCustomer];
      Object.assign(payer, { FirstName, LastName, Email });
    });
  }

  private list(show = () => {}): void {
    this.requests.load(this.service.listMemberPayments(), (payer) => {
      if (!payer) return;
      this.payer = payer;
      this.methods = payer.PaymentCustomers ?? [];
      show();
    });
  }

  protected verify(method: MemberPaymentSettingDto): void {
    this.requests.listen(this.dialogs.verify(method), (verified) => {
      this.methods = this.methods?.map((one) => (one.Id === verified.Id ? verified : one));
    });
  }

  protected delete(id: number): void {
    const forget = () => (this.methods = this.methods?.filter(({ Id }) => Id !== id));
    this.requests.save(this.service.deleteMemberPaymentSettings(id), forget, { alongside: true });
  }
}
