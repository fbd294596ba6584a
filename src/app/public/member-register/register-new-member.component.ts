import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, OnInit, output } from '@angular/core';
import { FormControl, NonNullableFormBuilder, ReactiveFormsModule, Validators as Standard } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatRadioModule } from '@angular/material/radio';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { Gender } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { settings } from '@app/core/settings/settings';
import { Globals } from '@app/core/state/globals';
import { MemberAccountService, type RegistrationChurchDto } from '@app/people';
import { PhoneNumberDirective } from '@app/shared/form-directives/phone-number.directive';
import { Validators } from '@app/shared/forms/validators';
import { PnModelErrorComponent } from '@app/shared/messages/model-error.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ChurchChoiceComponent } from './church-choice.component';

/** The little that the church asks of somebody whom it doesn't know yet. */
@Component({
  selector: 'pn-new-member-register',
  imports: [
    ChurchChoiceComponent,
    MatInputModule,
    MatRadioModule,
    PhoneNumberDirective,
    PnModelErrorComponent,
    ReactiveFormsModule,
    RouterLink,
    TranslatePipe,
  ],
  templateUrl: './register-new-member.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RegisterNewMemberComponent implements OnInit {
  readonly email = input.required<string>();
  readonly churches = input.required<RegistrationChurchDto[]>();
  readonly selectedChurchId = input<number | null>(null);
  readonly legalAgreementsLink = input('');
  readonly userCreated = output();

  private readonly accounts = inject(MemberAccountService);
  private readonly navigation = inject(PnNavigation);
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly genders = Gender;
  protected readonly isGenderEnabled = !!inject(Globals).ApplicationSettings?.IsGenderEnabledForMemberAccess;
  protected modelStateErrors: string[] = [];

  protected readonly form = inject(NonNullableFormBuilder).group({
    LoginUserEmail: { value: '', disabled: true },
    ChurchId: new FormControl<number | null>(null),
    FirstName: ['', Validators.requiredValidators],
    SecondName: ['', Validators.requiredValidators],
    Mobile: ['', Validators.mobileValidators],
    Gender: Gender.Unknown as Gender,
  });

  ngOnInit(): void {
    if (this.churches().length) this.form.controls.ChurchId.addValidators(Standard.required);
    this.form.patchValue({ LoginUserEmail: this.email(), ChurchId: this.selectedChurchId() });
  }

  protected signUp(): void {
    this.form.markAllAsTouched();
    if (this.form.invalid) return;
    const { FirstName, SecondName, Mobile, ...rest } = this.form.getRawValue();
    const person = { ...rest, FirstName: FirstName.trim(), SecondName: SecondName.trim(), Mobile: Mobile?.trim() || null };
    this.requests.save(this.accounts.registerNewMember(person), () => this.userCreated.emit(), {
      fieldErrors: (errors) => (this.modelStateErrors = errors),
    });
  }

  protected get privacyPolicy(): string {
    return this.legalAgreementsLink() || settings.links.privacyPolicy;
  }

  protected openPrivacyPolicy(): void {
    this.navigation.openUrlInBrowser(this.privacyPolicy, false);
  }
}
