import { inject, Injectable } from '@angular/core';
import { environment } from '../settings/environment';
import { settings } from '../settings/settings';
import { WINDOW } from '../settings/window';

/** What a recorder on the page offers. A deployment that records brings one as `window.sessionRecorder`. */
export interface SessionRecorder {
  start(projectKey: string, options: { recordKeystrokes: boolean }): void;
  newPageView(): void;
  identify(data: object): void;
  setCustomParams(params: object): void;
  getSessionURL(callback: (url: string) => void): void;
}

const recorder = () => (globalThis as { sessionRecorder?: SessionRecorder }).sessionRecorder;

/** Records sessions in production, and never on a host for tests. */
@Injectable({ providedIn: 'root' })
export class SessionRecorderService {
  private readonly origin = inject(WINDOW).location.origin;

  readonly isStageServer = this.isOn(settings.hosts.stage);
  readonly isDevServer = this.isOn(settings.hosts.development);
  readonly isLocal = this.isOn(settings.hosts.developmentDomain);

  get isRecordingEnabled(): boolean {
    const isTestHost = this.isStageServer || this.isDevServer || this.isLocal;
    return environment.production && !isTestHost && !!settings.keys.sessionRecorder && !!recorder();
  }

  init(): void {
    if (!this.isRecordingEnabled) return;
    recorder()?.start(settings.keys.sessionRecorder, { recordKeystrokes: false });
    recorder()?.newPageView();
  }

  identifyUser(data: object): void {
    if (this.isRecordingEnabled) recorder()?.identify({ ...data });
  }

  setCustomParams(params: object): void {
    if (this.isRecordingEnabled) recorder()?.setCustomParams({ params });
  }

  static getSessionURL(callback: (url: string) => void): void {
    recorder()?.getSessionURL(callback);
  }

  private isOn(host: string): boolean {
    return !!host && this.origin.includes(host);
  }
}
