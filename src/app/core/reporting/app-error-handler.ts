import { HttpErrorResponse } from '@angular/common/http';
import { ErrorHandler, inject, Injectable, Injector } from '@angular/core';
import { Router } from '@angular/router';
import { RequestFailure } from '../data/failures';
import { Layers } from '../layers/layers';
import { LocationUtility } from '../navigation/location.utility';
import { appVersions } from '../settings/environment';
import { WINDOW } from '../settings/window';
import { Globals } from '../state/globals';
import { TranslateService } from '../translate/translate.service';
import { NotificationsUtility } from '../utilities/notifications.utility';
import { ErrorReporter, ReportScope } from './error-reporter';

/** How browsers, bundlers and our own `ScriptService` say that a file of the program could not be loaded. */
const MISSING_FILE =
  /Loading chunk \S+ failed|The library \S+ could not be loaded|Failed to fetch dynamically imported module|error loading dynamically imported module|Importing a module script failed|is not a valid JavaScript MIME type/i;

/** On a weak line a person learns by then that a file is lost. */
const ANSWER_LIMIT = 5_000;

interface Wrapped {
  message?: string;
  originalError?: unknown;
  error?: unknown;
}

/** Reports what nobody caught, and tells of files that could not be loaded. */
@Injectable()
export class AppErrorHandler implements ErrorHandler {
  // Late, because the services of a program that fails at its start may be missing.
  private readonly notifications = inject(NotificationsUtility);
  private readonly injector = inject(Injector);
  private readonly window = inject(WINDOW);
  private readonly lostFiles = new Set<string>();
  /** Of the notices that show now, whether they offer a new start. */
  private readonly told = new Set<boolean>();

  handleError(error: unknown): void {
    // A request that failed has been told and logged by the data layer.
    const thrown = (error as { rejection?: unknown } | null)?.rejection ?? error;
    if (thrown instanceof RequestFailure && thrown.status !== undefined) return;
    const cause = ((error instanceof HttpErrorResponse && error.error) || error) as Wrapped | null;
    this.injector.get(ErrorReporter).report(cause?.originalError || cause?.error || cause, this.scope());
    console.error(error);
    const message = cause?.message ?? '';
    if (MISSING_FILE.test(message)) void this.tellOfLostFile(message);
  }

  private scope(): ReportScope {
    const user = this.injector.get(Globals).currentUserSettingsVm;
    const tags: Record<string, string> = { 'clientApp.version': appVersions.app };
    if (user) tags['ChurchServiceId'] = String(user.CurrentChurchServiceId);
    return { user: user ? { email: user.UserEmail } : undefined, tags };
  }

  /** The next press asks for the file again, unless only a new start brings it: when that is made is the person's to say. */
  private async tellOfLostFile(message: string): Promise<void> {
    const texts = this.injector.get(TranslateService);
    const needsNewStart = await this.needsNewStart(message);
    // Several parts of a page may miss their files at once.
    if (this.told.has(true) || this.told.has(needsNewStart)) return;
    this.told.add(needsNewStart);
    if (!this.injector.get(Router).navigated) return this.tellOfLostStart(needsNewStart);
    const toast = needsNewStart
      ? this.notifications.showMessage(texts.instant('common.newUpdateAvailable'), 'info', {
          timeOut: 0,
          extendedTimeOut: 0,
          closeButton: true,
          actionLabel: texts.instant('common.updateNow'),
          onclick: () => this.injector.get(Layers).askBeforeReload(() => this.injector.get(LocationUtility).reload()),
        })
      : this.notifications.showMessage(texts.instant('common.pageNotLoaded'), 'error');
    toast?.onHidden.subscribe(() => this.told.delete(needsNewStart));
  }

  /** Before the first page nothing is typed, so a newer version comes by itself; once, since a host may send files of both for ever. */
  private tellOfLostStart(needsNewStart: boolean): void {
    const notice = this.window.document.querySelector('.start-failed');
    const loads = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
    if (needsNewStart && loads.some(({ type }) => type !== 'reload')) notice?.querySelector('button')?.click();
    else notice?.removeAttribute('hidden');
  }

  /** A newer version has taken the file's place, or the file is there and the browser only remembers that it wasn't. */
  private async needsNewStart(message: string): Promise<boolean> {
    const isKnown = this.lostFiles.has(message);
    // Browsers remember lost modules, and ask again for a library.
    if (!message.startsWith('The library')) this.lostFiles.add(message);
    const program = this.window.document.querySelector('script[src*="main"]')?.getAttribute('src') ?? '';
    const startPage = await this.read('index.html', AbortSignal.timeout(ANSWER_LIMIT));
    if (startPage && !startPage.includes(program)) return true;
    return isKnown && !!(await this.read(/https?:\S+/.exec(message)?.[0] ?? 'index.html'));
  }

  private read(file: string, signal?: AbortSignal): Promise<string> {
    return this.window
      .fetch(`${file}?ngsw-bypass=true`, { cache: 'no-store', signal })
      .then((answer) => (answer.ok ? answer.text() : ''))
      .catch(() => '');
  }
}
