import { Injectable } from '@angular/core';
import { ActiveToast, GlobalConfig, ToastrService } from 'ngx-toastr';
import { appInjector } from '../base/app-injector';
import { BaseUtility } from '../base/base-utility';
import type { JsonActionResult } from '../data/json-action-result';
import { environment } from '../settings/environment';
import { TranslateService } from '../translate/translate.service';
import { pageBlock } from './page-block';
import { ToastComponent, type ToastContent } from './toast.component';

export type ToastType = 'success' | 'error' | 'attention' | 'info';
export type Toast = ActiveToast<unknown>;
export type ToastOptions = ToastContent &
  Partial<Pick<GlobalConfig, 'timeOut' | 'extendedTimeOut' | 'closeButton' | 'positionClass'>>;

/** A request that failed without an answer of the service. */
interface Failure {
  status: number;
}

/** What the shell offers to callers outside the framework. */
interface PageGlobals {
  navigateByUrl?: (url: string) => unknown;
  openUrlInModal?: (url: string) => unknown;
}

interface UrlNavigator {
  navigateByUrl(url: string): unknown;
}

const TOAST_CLASSES: Readonly<Record<ToastType, string>> = {
  success: 'toast-success',
  error: 'toast-error',
  attention: 'toast-warning',
  info: 'toast-info',
};

/** The toasts that go with the next try. */
const failures: { toast: Toast; at: number }[] = [];

/** Requests that fail in the same words within so many milliseconds have one cause and one message. */
const AT_ONCE = 2000;

const SHORT = 2000;
const LONG = 5000;

/** Toasts, what a server's answer shows and opens, and the overlay that blocks the page. */
@Injectable({ providedIn: 'root' })
export class NotificationsUtility extends BaseUtility {
  get blockElement(): HTMLElement {
    return document.body;
  }

  configureToaster(options: ToastOptions = {}): void {
    const { timeOut, extendedTimeOut, closeButton, positionClass, ...content } = options;
    const toastr = this.toastr;
    toastr.toastrConfig = {
      ...toastr.toastrConfig,
      toastComponent: ToastComponent,
      positionClass: positionClass ?? (environment.isNative ? 'toast-bottom-full-width' : 'toast-bottom-center'),
      toastClass: environment.isNative ? 'ngx-toastr native-toast' : 'ngx-toastr',
      timeOut: timeOut ?? (this.isMobile() || this.isIpadPortrait() ? SHORT : LONG),
      extendedTimeOut: extendedTimeOut ?? 1000,
      closeButton: closeButton ?? false,
      tapToDismiss: false,
      onActivateTick: true,
      payload: content,
    };
  }

  /** Shows the message of a server's answer and goes where it sends. What is no answer of the server is a failure. */
  showNotification(
    result: JsonActionResult | Failure | string | null | undefined,
    router: UrlNavigator | null = null,
    unblock = true,
    options?: ToastOptions,
  ): Toast | undefined {
    if (!result) return undefined;
    if (unblock) this.unblockUI();
    if (typeof result === 'string') return this.showMessage(result, 'error', options);
    if (!('Type' in result)) return this.showMessage(this.translate.instant('common.requestFailed'), 'error', options);
    const { Type, Message } = result;
    if (Type === 'success') this.handleRedirectToAction(result, router);
    const known = Type === 'success' || Type === 'error' || Type === 'attention';
    const toast = known && Message ? this.showMessage(Message, Type, options) : undefined;
    if (Type === 'error') this.handleRedirectToAction(result, router);
    return toast;
  }

  handleRedirectToAction(result: JsonActionResult, router: UrlNavigator | null = null): void {
    const url = result.RedirectAction;
    if (!url) return;
    const page = window as PageGlobals;
    if (result.OpenInModal && page.openUrlInModal) page.openUrlInModal(url);
    else if (page.navigateByUrl) page.navigateByUrl(url);
    else router?.navigateByUrl(url);
  }

  showMessage(text: string, type: ToastType, options?: ToastOptions): Toast | undefined {
    const toastClass = TOAST_CLASSES[type];
    // Only what lasts can do without a text: it has a title or a button.
    if (!toastClass || (!text && !options)) return undefined;
    const isFailure = type === 'error' && options?.timeOut !== 0;
    const told = isFailure && this.toldJustNow(text);
    if (told) return told;
    this.configureToaster(options);
    const toast = this.toastr.show(text, '', {}, toastClass) ?? undefined;
    if (toast && isFailure) failures.push({ toast, at: performance.now() });
    return toast;
  }

  /** Without `force` a toast that the pointer rests on stays. */
  clearNotification(toast?: Toast | null, options?: ToastOptions, force = true): void {
    this.configureToaster(options);
    for (const shown of toast ? [toast] : [...this.toastr.toasts]) {
      const element: HTMLElement = shown.portal.location.nativeElement;
      if (force || !element.matches(':hover')) this.toastr.clear(shown.toastId);
    }
  }

  /** For a new try. What tells of a task in the background stays until it is dismissed. */
  clearFailures(): void {
    for (const { toast } of failures.splice(0)) this.toastr.clear(toast.toastId);
  }

  blockUI(): void {
    pageBlock.show();
  }

  unblockUI(): void {
    pageBlock.hide();
  }

  private toldJustNow(text: string): Toast | undefined {
    const isStaying = (toast: Toast) =>
      this.toastr.toasts.includes(toast) && (toast.portal.instance as ToastComponent).state() !== 'removed';
    return failures.find(({ toast, at }) => toast.message === text && performance.now() - at < AT_ONCE && isStaying(toast))
      ?.toast;
  }

  private get toastr(): ToastrService {
    return appInjector.get(ToastrService);
  }

  private get translate(): TranslateService {
    return appInjector.get(TranslateService);
  }
}
