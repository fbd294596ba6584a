import '@app/shared/forms/field-settings';
import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { QueryStrings } from '@app/core/constants/addresses';
import { Globals } from '@app/core/state/globals';
import {
  isChurchNamed,
  MemberAccountService,
  type MemberRegistrationStatusDto,
  type RegistrationChurchDto,
  RegistrationStatus,
} from '@app/people';
import { Validators } from '@app/shared/forms/validators';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { mayLeaveTypedText } from '@app/shared/guards/typed-text';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { PublicLayoutComponent } from '../layout/public-layout.component';
import { RegisterNewMemberComponent } from './register-new-member.component';

type View = 'notActive' | 'email' | 'newPerson' | 'success' | 'refusal';

/** A visitor asks for a member's account with an e-mail address; the service says what the address means. */
@Component({
  imports: [IconComponent, MatInputModule, ReactiveFormsModule, RegisterNewMemberComponent, RouterLink, TranslatePipe],
  templateUrl: './register-member.component.html',
  styleUrl: '../outcome/show-notification.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RegisterMemberComponent implements GuardedPage {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly accounts = inject(MemberAccountService);
  private readonly layout = inject(PublicLayoutComponent);
  private readonly site = inject(Globals).ApplicationSettings;
  private readonly churchOfAddress = inject(ActivatedRoute).snapshot.params[QueryStrings.churchId];
  protected readonly requests = new ScreenRequests(inject(DestroyRef));

  readonly model = {
    view: 'notActive' as View,
    takenEmail: '',
    status: null as MemberRegistrationStatusDto | null,
    selectedChurchId: null as number | null,
  };

  protected readonly email = new FormControl('', {
    nonNullable: true,
    validators: [
      ...Validators.emailRequiredValidator,
      ({ value }) => (value && value.toLowerCase() === this.model.takenEmail ? { emailTaken: true } : null),
    ],
  });
  protected readonly form = new FormGroup({ Email: this.email });

  constructor() {
    const { site } = this;
    if (!site?.IsCustomRegistrationEnabled && (site?.IsExistingRegistrationEnabled || site?.IsNewRegistrationEnabled))
      this.model.view = 'email';
    this.layout.displayBackButton.set(true);
    inject(DestroyRef).onDestroy(() => this.layout.displayBackButton.set(false));
  }

  /** An e-mail address alone is typed again soon. */
  canDeactivate(): boolean | Observable<boolean> {
    return this.model.view !== 'newPerson' || mayLeaveTypedText(this.element);
  }

  protected removeBlanks(): void {
    this.email.setValue(this.email.value.replace(/\s/g, ''));
  }

  protected register(): void {
    this.removeBlanks();
    if (this.form.invalid) return;
    const address = this.email.value;
    this.requests.save(this.accounts.memberRegister(address), ({ ResultData }) => this.follow(ResultData, address));
  }

  protected tryAgain(): void {
    this.form.reset();
    this.model.view = 'email';
  }

  /** The names that were typed go with their form. */
  protected correctEmail(): void {
    this.requests.listen(mayLeaveTypedText(this.element), (leaves) => {
      if (!leaves) return;
      this.model.view = 'email';
      this.layout.displayBackButton.set(true);
    });
  }

  private follow(status: MemberRegistrationStatusDto, address: string): void {
    const { model } = this;
    if (status.RegistrationStatus === RegistrationStatus.EmailNotAvailable) {
      model.takenEmail = address.toLowerCase();
      this.email.updateValueAndValidity();
    } else if (status.RegistrationStatus === RegistrationStatus.NewMemberValidMail) {
      model.status = status;
      model.selectedChurchId = status.Churches?.find((church) => this.isOwnChurch(church))?.Id ?? null;
      model.view = 'newPerson';
      this.layout.displayBackButton.set(false);
    } else model.view = status.RegistrationStatus === RegistrationStatus.ExistingMemberValidMail ? 'success' : 'refusal';
  }

  /** The church that the link names or, without one, whose own site this is. */
  private isOwnChurch(church: RegistrationChurchDto): boolean {
    return this.churchOfAddress
      ? isChurchNamed(church, this.churchOfAddress)
      : church.ChurchServiceName === this.site?.ChurchServiceName;
  }
}
