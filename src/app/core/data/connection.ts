import { DOCUMENT, inject, Injectable, Injector, NgZone } from '@angular/core';
import { fromEvent, type MonoTypeOperatorFunction, retry, Subject, throwError } from 'rxjs';
import { environment } from '../settings/environment';
import { WINDOW } from '../settings/window';
import { TranslateService } from '../translate/translate.service';
import { type RequestFailure, tellsItself } from './failures';

/** In milliseconds, until it is looked whether the service can be reached again; doubled after every look in vain. */
const FIRST_WAIT = 5_000;
const LONGEST_WAIT = 60_000;

/**
 * Looks for a lost connection until it is back. A phone that has lost its network often believes that it still has one, and
 * so isn't told when it is back.
 */
@Injectable({ providedIn: 'root' })
export class Connection {
  /** What failed is worth another try. */
  readonly back = new Subject<void>();
  private readonly window = inject(WINDOW);
  private readonly document = inject(DOCUMENT);
  private readonly zone = inject(NgZone);
  private readonly injector = inject(Injector);
  private wait = FIRST_WAIT;
  private timer?: ReturnType<typeof setTimeout>;
  private tellLater?: () => unknown;

  constructor() {
    fromEvent(this.window, 'online').subscribe(() => this.back.next());
  }

  /** Somebody waits for the connection. */
  watch(): void {
    clearTimeout(this.timer);
    this.timer = this.zone.runOutsideAngular(() => setTimeout(() => void this.look(), this.wait));
  }

  /** Nobody waits any more. */
  rest(): void {
    clearTimeout(this.timer);
    this.wait = FIRST_WAIT;
  }

  /** Somebody waits for a request that was lost. In the phone app the panel would hide what `tell` says, so it comes after that. */
  lost(tell?: () => unknown): void {
    if (!environment.isNative) return void tell?.();
    this.tellLater = tell ?? this.tellLater;
    this.showPanel();
  }

  /** For what nothing can be shown without: the panel stands in its place, and it is asked for again once the connection is back. */
  untilReached<Answer>(): MonoTypeOperatorFunction<Answer> {
    return retry({
      delay: (failure: RequestFailure) => {
        if (failure.status !== 0) return throwError(() => failure);
        tellsItself(failure);
        this.showPanel();
        return this.back;
      },
    });
  }

  /** The start page's view that covers everything. It goes by itself, with its button or with Back. */
  showPanel(): void {
    const { panel } = this;
    if (!panel) return;
    panel.style.display = 'flex';
    // Late, since the texts come through the data layer.
    const texts = this.injector.get(TranslateService);
    for (const text of panel.querySelectorAll<HTMLElement>('[data-text]')) {
      const key = text.dataset['text']!;
      const translated: string = texts.instant(key);
      // At the start they may not be here yet.
      if (translated !== key) text.textContent = translated;
    }
    panel.querySelector('button')!.onclick = () => void this.look();
    this.watch();
  }

  /** Gives whether there was one. */
  hidePanel(): boolean {
    const { panel } = this;
    if (panel?.style.display !== 'flex') return false;
    panel.style.display = 'none';
    const tell = this.tellLater;
    this.tellLater = undefined;
    if (tell) this.zone.run(tell);
    return true;
  }

  private get panel(): HTMLElement | null {
    return this.document.querySelector<HTMLElement>('.offline-page');
  }

  private async look(): Promise<void> {
    this.wait = Math.min(this.wait * 2, LONGEST_WAIT);
    const options = { method: 'HEAD', mode: 'no-cors', cache: 'no-store' } as const;
    const isReachable = await this.window.fetch(`${environment.serverUrl}?ngsw-bypass=true`, options).then(
      () => true,
      () => false,
    );
    if (!isReachable) return this.watch();
    this.hidePanel();
    this.zone.run(() => this.back.next());
  }
}
