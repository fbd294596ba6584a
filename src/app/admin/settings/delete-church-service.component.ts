import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, tap } from 'rxjs';
import { AccountService } from '@app/core/api/account.service';
import { AuthService } from '@app/core/auth/auth.service';
import { ReasonOfCancellation } from '@app/core/enums/enums';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ConfirmTemplateComponent } from '@app/shared/dialogs/confirm-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { Validators } from '@app/shared/forms/validators';
import { HelpModalService } from '@app/shell';
import { trimmedValue } from '../parts/record-form';

const REASONS = [
  'MissingFeatures',
  'ChurchClosing',
  'SignedUpAccidentally',
  'SignedUpForTesting',
  'HadDifficulties',
  'Others',
] as const;

/** Cancels the account of the whole church. */
@Component({
  imports: [ConfirmTemplateComponent, MatInputModule, ReactiveFormsModule, SelectComponent, TranslatePipe],
  templateUrl: './delete-church-service.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DeleteChurchServiceComponent extends OperationDialog<null> {
  protected readonly help = inject(HelpModalService);
  private readonly translate = inject(TranslateService);
  private readonly account = inject(AccountService);
  private readonly auth = inject(AuthService);
  private readonly globals = inject(Globals);
  private readonly navigation = inject(PnNavigation);

  protected readonly reasons = REASONS.map((name) => ({
    Key: ReasonOfCancellation[name],
    Value: this.translate.instant(`settingsPage.${name}`),
  }));
  protected readonly form = inject(NonNullableFormBuilder).group({
    Password: ['', Validators.requiredValidators],
    ReasonOfCancellation: ReasonOfCancellation.MissingFeatures,
    AdditionalComments: ['', Validators.requiredValidators],
    SwitchingToCompetitor: '',
  });
  protected wrongPasswordMsg = '';

  protected validateAndDeletechurchService(): void {
    if (!this.form.valid) return;
    const request = this.account.deleteAccount(trimmedValue(this.form)).pipe(
      tap((answer) => {
        if (answer.Type === 'modelStateError') this.wrongPasswordMsg = [answer.ResultData].flat().join(' ');
        else if (answer.Type !== 'success') new NotificationsUtility().showMessage(answer.Message, 'error');
      }),
      filter((answer) => answer.Type === 'success'),
    );
    this.perform(request, ({ RedirectAction }) => void this.leave(RedirectAction));
  }

  private async leave(otherChurch: string | null): Promise<void> {
    this.closeDialog({ isDeleted: true });
    if (otherChurch) return this.globals.reloadApp(otherChurch);
    await this.auth.clearUserToken();
    await this.navigation.leaveSignedOut();
  }
}
