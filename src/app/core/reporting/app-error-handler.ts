import { HttpErrorResponse } from '@angular/common/http';
import { ErrorHandler, inject, Injectable, Injector } from '@angular/core';
import { BaseObject } from '../base/base-object';
import { appVersions } from '../settings/environment';
import { WINDOW } from '../settings/window';
import { Globals } from '../state/globals';
import { TranslateService } from '../translate/translate.service';
import { statusOf } from '../utilities/notifications.utility';
import { ErrorReporter, ReportScope } from './error-reporter';

/** How browsers and bundlers say that a feature's file is gone: most often a newer version took its place. */
const MISSING_FILE =
  /Loading chunk \S+ failed|Failed to fetch dynamically imported module|error loading dynamically imported module|Importing a module script failed/i;
const RELOADED_FOR = 'reloadedForMissingFile';

interface Wrapped {
  message?: string;
  originalError?: unknown;
  error?: unknown;
}

/** Reports what nobody caught, and gets newer files when the ones of this page are gone. */
@Injectable()
export class AppErrorHandler extends BaseObject implements ErrorHandler {
  // Late, because the services of a program that fails at its start may be missing.
  private readonly injector = inject(Injector);
  private readonly window = inject(WINDOW);

  constructor() {
    super('AppErrorHandler');
  }

  handleError(error: unknown): void {
    // A request that failed has been told and logged by the data layer.
    const thrown = (error as { rejection?: unknown } | null)?.rejection ?? error;
    if (typeof thrown === 'string' && statusOf(thrown) !== undefined) return;
    const cause = ((error instanceof HttpErrorResponse && error.error) || error) as Wrapped | null;
    this.injector.get(ErrorReporter).report(cause?.originalError || cause?.error || cause, this.scope());
    console.error(error);
    const message = cause?.message ?? '';
    if (MISSING_FILE.test(message)) this.getNewerFiles(message);
  }

  private scope(): ReportScope {
    const user = this.injector.get(Globals).currentUserSettingsVm;
    const tags: Record<string, string> = { 'clientApp.version': appVersions.app };
    if (user) tags['ChurchServiceId'] = String(user.CurrentChurchServiceId);
    return { user: user ? { email: user.UserEmail } : undefined, tags };
  }

  /** The start that follows a reload has the files of today. A file that fails twice is a lost connection. */
  private getNewerFiles(message: string): void {
    const { sessionStorage, navigator, location } = this.window;
    if (!navigator.onLine || sessionStorage.getItem(RELOADED_FOR) === message) {
      this.notifications.showMessage(this.injector.get(TranslateService).instant('common.pageNotLoaded'), 'error');
      return;
    }
    sessionStorage.setItem(RELOADED_FOR, message);
    location.reload();
  }
}
