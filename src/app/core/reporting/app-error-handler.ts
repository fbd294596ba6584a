import { HttpErrorResponse } from '@angular/common/http';
import { ErrorHandler, Injectable, Injector, inject } from '@angular/core';
import { appVersions } from '../settings/environment';
import { WINDOW } from '../settings/window';
import { Globals } from '../state/globals';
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

@Injectable()
export class AppErrorHandler implements ErrorHandler {
  private readonly injector = inject(Injector);
  private readonly window = inject(WINDOW);

  handleError(error: unknown): void {
    const cause = ((error instanceof HttpErrorResponse && error.error) || error) as Wrapped | null;
    this.injector.get(ErrorReporter).report(cause?.originalError || cause?.error || cause, this.scope());
    console.error(error);
    const message = cause?.message ?? '';
    if (MISSING_FILE.test(message)) this.reloadOnce(message);
  }

  private scope(): ReportScope {
    const user = this.injector.get(Globals).currentUserSettingsVm;
    const tags: Record<string, string> = { 'clientApp.version': appVersions.app };
    if (user) tags['ChurchServiceId'] = String(user.CurrentChurchServiceId);
    return { user: user ? { email: user.UserEmail } : undefined, tags };
  }

  /** The start that follows loads the files of today; a second failure of the same file is a lost connection. */
  private reloadOnce(message: string): void {
    const storage = this.window.sessionStorage;
    if (storage.getItem(RELOADED_FOR) === message) return;
    storage.setItem(RELOADED_FOR, message);
    this.window.location.reload();
  }
}
