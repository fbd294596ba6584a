import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatButtonModule } from '@angular/material/button';
import { MatCheckboxModule } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { ActivatedRoute } from '@angular/router';
import { BaseComponent } from '@app/core/base/base-component';
import { QueryStrings } from '@app/core/constants/addresses';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { fadeOutLoadingView } from '@app/core/start/loading-view';
import { Validators } from '@app/shared/forms/validators';
import { TranslatePipe } from '@ngx-translate/core';
import { finalize } from 'rxjs';
import { LoginService } from './login.service';

/** Signs a person in and goes on to the page that they wanted. */
@Component({
  selector: 'pn-login',
  imports: [MatButtonModule, MatCheckboxModule, MatInputModule, ReactiveFormsModule, TranslatePipe],
  templateUrl: './login.component.html',
  styleUrl: './login.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LoginComponent extends BaseComponent {
  private readonly loginService = inject(LoginService);
  private readonly navigation = inject(PnNavigation);
  private readonly query = inject(ActivatedRoute).snapshot.queryParamMap;

  protected readonly form = inject(FormBuilder).nonNullable.group({
    UserName: ['', Validators.requiredValidators],
    Password: ['', Validators.requiredValidators],
    RememberMe: true,
  });
  protected errors: string[] = [];
  protected isSending = false;

  constructor() {
    super('LoginComponent');
    fadeOutLoadingView();
  }

  signIn(): void {
    if (this.isSending || this.form.invalid) return;
    const { UserName, Password, RememberMe } = this.form.getRawValue();
    const returnUrl = this.query.get(QueryStrings.returnUrl);
    this.isSending = true;
    this.loginService
      .login({
        UserName: UserName.trim(),
        Password: Password.trim(),
        RememberMe,
        ReturnUrl: returnUrl && this.location.getUrlWithoutServiceId(returnUrl),
        ServiceId: returnUrl && this.location.getServiceIdFromUrl(returnUrl),
      })
      .pipe(finalize(() => (this.isSending = false)))
      .subscribe((result) => this.goOn(result));
  }

  private goOn({ Type, ResultData, RedirectAction }: JsonActionResult): void {
    this.errors = Type === 'modelStateError' ? ResultData : [];
    if (!RedirectAction) return;
    const target = this.location.addServiceIdWhereNeeded(RedirectAction, ResultData?.ChurchServiceId);
    void this.navigation.directNavigateByUrl(target);
  }
}
