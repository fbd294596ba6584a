import { inject } from '@angular/core';
import { finalize, switchMap } from 'rxjs';
import { BaseViewManager } from '@app/core/base/base-manager';
import { tellsItself } from '@app/core/data/failures';
import { fieldErrorsOf, type JsonActionResult } from '@app/core/data/json-action-result';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { FcmActions } from '@app/core/push/fcm';
import { signedInArea } from '@app/core/start/app.routes';
import { loadPageFiles } from '@app/core/start/page-files';
import type { LoginComponent } from './login.component';

/** Any page of the signed-in area: which one it will be, the server says. */
const SOME_PAGE = '/0/';

/** The giving page and the public pages of events stand outside every church service. */
const OUTSIDE_SERVICES = /^\/Giving(\/|$)|events\//;

/** Sends the sign-in and goes on to the page that the server names. */
export class LoginManager extends BaseViewManager<LoginComponent> {
  private isPreparing = false;
  private readonly location = inject(LocationUtility);

  /** Whoever begins to type is on the way in: what stands around every page there loads meanwhile. */
  prepare(): void {
    if (this.isPreparing) return;
    this.isPreparing = true;
    loadPageFiles(SOME_PAGE, true);
    // Without a connection the sign-in itself says so.
    signedInArea().catch(() => (this.isPreparing = false));
  }

  login(): void {
    const { model, loginService, translate } = this.view;
    model.disableLoginBtn = true;
    loginService
      .login(model.loginUser)
      .pipe(
        switchMap((result) => this.goOn(result)),
        finalize(() => (model.disableLoginBtn = false)),
      )
      .subscribe({
        error: (failure) => {
          tellsItself(failure);
          model.modelStateErrors = [translate.instant('common.requestFailed')];
        },
      });
  }

  /** The button stays locked until the next page is open. */
  private async goOn(answer: JsonActionResult): Promise<void> {
    const { Type, Message, ResultData, RedirectAction } = answer;
    const { auth, model, navigation, store } = this.view;
    if (Type === 'success') model.modelStateErrors = [];
    else model.modelStateErrors = Type === 'modelStateError' ? fieldErrorsOf(answer) : [Message];
    if (!RedirectAction) return;
    store.dispatch(FcmActions.sendTokenAfterRegister());
    const isPublic = OUTSIDE_SERVICES.test(this.location.getPrimaryPath(RedirectAction));
    const id = isPublic ? null : (ResultData as { ChurchServiceId?: string } | null)?.ChurchServiceId;
    if (Type === 'success' && id) auth.askUserSettingsAhead(id);
    await navigation.navigateByUrl(this.location.addServiceIdWhereNeeded(RedirectAction, id));
  }
}
