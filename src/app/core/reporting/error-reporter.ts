import { inject, Injectable } from '@angular/core';
import { configApp } from '../settings/config-app';
import { environment } from '../settings/environment';
import { settings } from '../settings/settings';
import { WINDOW } from '../settings/window';
import { reportedPath } from './reported-path';
import { SessionRecorderService } from './session-recorder.service';

/** Harmless: browsers say it, in older or newer words, when a layout takes two rounds. */
const IGNORED = /^ResizeObserver loop (limit exceeded|completed)/;
/** So long a report waits for the address of the session's recording. */
const WAIT_FOR_RECORDING = 3000;
/** An error in a template is thrown again at each redraw, and reported once in so many milliseconds. */
const PAUSE_BETWEEN_EQUALS = 60_000;

/** The version and the commit of these files; the build puts them here. */
declare const RELEASE: string;

export interface ReportScope {
  user?: { email: string };
  tags?: Record<string, string>;
  extra?: Record<string, string>;
}

/** Sends the program's own failures to the address that the deployment names. Without one it is silent. */
@Injectable({ providedIn: 'root' })
export class ErrorReporter {
  private readonly window = inject(WINDOW);
  private readonly tags: Record<string, string> = {};
  private readonly waiting = new Map<() => void, number>();
  private readonly reported = new Map<string, number>();

  readonly isEnabled = !!settings.keys.errorReporting && environment.production && (environment.isNative || !configApp().isLocal);

  constructor() {
    // A page that reloads because of the failure still sends its report.
    this.window.addEventListener('pagehide', () => this.waiting.forEach((_, send) => send()));
  }

  /** For what stays true for the whole run, such as the version of the phone app. */
  setTags(tags: Record<string, string>): void {
    Object.assign(this.tags, tags);
  }

  report(error: unknown, scope: ReportScope = {}): void {
    if (!this.isEnabled) return;
    const message = messageOf(error);
    const stack = error instanceof Error ? error.stack : undefined;
    if (IGNORED.test(message) || this.isReported(message, stack)) return;
    const event = {
      environment: environment.isNative ? 'NativeApp' : configApp().environment,
      release: RELEASE,
      path: reportedPath(this.window.location.pathname),
      message,
      stack,
      user: scope.user,
      tags: { ...this.tags, ...scope.tags },
      extra: { sessionURL: '', ...scope.extra },
    };
    SessionRecorderService.getSessionURL((url) => (event.extra.sessionURL = url));
    const send = () => {
      this.window.clearTimeout(this.waiting.get(send));
      this.waiting.delete(send);
      this.window.navigator.sendBeacon(settings.keys.errorReporting, JSON.stringify(event));
    };
    this.waiting.set(send, this.window.setTimeout(send, WAIT_FOR_RECORDING));
  }

  /** The first lines of a stack tell errors apart; the later ones only say why the page was redrawn. */
  private isReported(message: string, stack = ''): boolean {
    const error = [message, ...stack.split('\n', 10)].join('\n');
    const now = performance.now();
    if (now - (this.reported.get(error) ?? -Infinity) < PAUSE_BETWEEN_EQUALS) return true;
    this.reported.set(error, now);
    return false;
  }
}

function messageOf(error: unknown): string {
  if (typeof error === 'string') return error;
  const message = (error as { message?: unknown } | null)?.message;
  return typeof message === 'string' ? message : (JSON.stringify(error) ?? 'unknown');
}
