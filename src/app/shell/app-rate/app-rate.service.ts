import { inject, Injectable } from '@angular/core';
import { catchError, EMPTY, switchMap } from 'rxjs';
import { AccountService } from '@app/core/api/account.service';
import { ScreenWidth } from '@app/core/constants/limits';
import { Storages } from '@app/core/constants/storage-keys';
import { FreeMoment } from '@app/core/prompts/free-moment';
import { environment } from '@app/core/settings/environment';
import { WINDOW } from '@app/core/settings/window';
import { Globals } from '@app/core/state/globals';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';

const DELAY = 30_000;

/** Asks a user of the web app once how the product is; phones have their store's own question. */
@Injectable({ providedIn: 'root' })
export class AppRateService {
  private readonly localStorage = inject(LocalStorageWrapper);
  private readonly globals = inject(Globals);
  private readonly account = inject(AccountService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly freeMoment = inject(FreeMoment);
  private readonly window = inject(WINDOW);

  openRateExperienceApp(): void {
    if (this.isDue) this.freeMoment.for(Storages.appRatingReviewKey, DELAY).subscribe(() => void this.ask());
  }

  /** Who is still being shown around has no opinion yet. */
  private get isDue(): boolean {
    const isWide = this.window.innerWidth >= ScreenWidth.bootstrapTabletView;
    const knowsTour = this.localStorage.get<boolean>(Storages.dismissTourGuide) === true;
    const isAnswered = !!this.localStorage.get(Storages.appRatingReviewKey);
    return !environment.isNative && isWide && knowsTour && !isAnswered && !!this.globals.currentUserSettingsVm?.IsRateAllowed;
  }

  private async ask(): Promise<void> {
    const { AppRateDialogComponent } = await import('./app-rate-dialog.component');
    this.dialogs
      .openDialog(AppRateDialogComponent, null, 'md', 'open-rate-experience', true)
      .afterClosed()
      .pipe(
        // The browser's Back closes a dialog without an answer.
        switchMap((answer) => (answer ? this.account.createRateExperience(answer) : EMPTY)),
        catchError(() => EMPTY),
      )
      .subscribe(() => this.localStorage.set(Storages.appRatingReviewKey, { date: new Date() }));
  }
}
