import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import type { KeyValue } from '@app/core/data/key-value';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { Validators } from '@app/shared/forms/validators';
import type { EventDonation } from '../../records/event-edit-vm';

/** Whether people who register are asked for a donation, and for which fund. */
@Component({
  selector: 'pn-manage-event-donation',
  imports: [MatInputModule, MatSlideToggle, NumericComponent, ReactiveFormsModule, SelectComponent, TranslatePipe],
  templateUrl: './manage-event-donation.component.html',
  styleUrl: './section.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageEventDonationComponent {
  @Input() fundsList?: KeyValue<number, string>[] | null;

  readonly donationForm = inject(NonNullableFormBuilder).group({
    IsAllowed: false,
    Title: ['', Validators.requiredValidators],
    SuggestedAmount: 0 as number | null,
    SelectedFundId: [null as number | null, Validators.requiredValidators],
  });

  @Input() set eventDonation(donation: EventDonation | null | undefined) {
    if (donation) this.donationForm.patchValue({ ...donation, SelectedFundId: donation.SelectedFundId || null });
  }

  submit(): void {
    this.donationForm.markAllAsTouched();
  }

  isValid(): boolean {
    return !this.donationForm.value.IsAllowed || this.donationForm.valid;
  }

  getValue(): EventDonation {
    const { IsAllowed, Title, SuggestedAmount, SelectedFundId } = this.donationForm.getRawValue();
    if (!IsAllowed) return { IsAllowed, Title: '', SuggestedAmount: 0, SelectedFundId: 0 };
    return { IsAllowed, Title: Title.trim(), SuggestedAmount, SelectedFundId: SelectedFundId ?? 0 };
  }
}
