import { ChangeDetectionStrategy, Component, ElementRef, inject } from '@angular/core';
import { ToastNoAnimation as ToastBase } from 'ngx-toastr';
import { defaultLanguage } from '../translate/languages';
import { TranslateService } from '../translate/translate.service';

/** What a toast shows around its message. All of it is plain text. */
export interface ToastContent {
  /** A heading above the message. */
  title?: string;
  /** The message is cut where its first line ends. */
  oneLine?: boolean;
  /** Small print below it. */
  hint?: string;
  /** The label of a button that closes the toast. */
  closeLabel?: string;
  /** The label of a button for what a click on the toast does. */
  actionLabel?: string;
  /** A click folds the toast down to its heading, and open again. */
  foldable?: boolean;
  /** Called by a click on the toast. */
  onclick?: () => void;
}

const DISAPPEARS_IN = 1000;

@Component({
  selector: 'pn-toast',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class]': 'toastClasses()',
    '[class.collapsed]': 'folded',
    '[class.clickable]': 'content.onclick || content.foldable',
    '[attr.tabindex]': 'content.onclick ? 0 : null',
    '[dir]': 'direction',
    '[attr.role]': "toastPackage.toastType === 'toast-error' ? 'alert' : 'status'",
    'animate.enter': 'toast-in',
    '(click)': 'click()',
    '(keydown.enter)': 'pressByKey($event)',
    '(pointerenter)': 'pointer = $event.pointerType',
    '(mouseenter)': 'stickAround()',
    '(mouseleave)': 'delayedHideToast()',
  },
  template: `
    @if (options().closeButton) {
      <button type="button" class="toast-close-button" [attr.aria-label]="closeText" (click)="close($event)">×</button>
    }
    @if (content.foldable) {
      <button type="button" class="toast-title toast-fold" [attr.aria-expanded]="!folded">{{ content.title }}</button>
    } @else if (content.title) {
      <div class="toast-title">{{ content.title }}</div>
    }
    @if (message()) {
      <div class="toast-message" [class.one-line]="content.oneLine">{{ message() }}</div>
    }
    @if (content.hint) {
      <small class="toast-hint">{{ content.hint }}</small>
    }
    @if (content.actionLabel) {
      <button type="button" class="toast-action">{{ content.actionLabel }}</button>
    }
    @if (content.closeLabel) {
      <button type="button" class="toast-action" (click)="close($event)">{{ content.closeLabel }}</button>
    }
  `,
  styles: `
    :host(.toast-in) {
      animation: toast 0.3s ease-out;
    }
    :host(.toast-out) {
      animation: toast 1s ease-in reverse forwards;
      pointer-events: none;
    }
    :host(.clickable) {
      cursor: pointer;
    }
    :host(.collapsed) :is(.toast-message, .toast-hint) {
      display: none;
    }
    .one-line {
      overflow: hidden;
      font-size: var(--text-s);
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    .toast-fold,
    .toast-action {
      padding: 0;
      border: 0;
      background: none;
    }
    .toast-fold {
      display: flex;
      align-items: center;
      justify-content: space-between;
      width: 100%;
      color: inherit;
    }
    .toast-fold::after {
      width: 0.5em;
      height: 0.5em;
      margin-inline: var(--space-3) var(--space-1);
      border: solid var(--text-soft);
      border-width: 0 2px 2px 0;
      transform: translateY(25%) rotate(-135deg);
      transition: transform var(--quick);
      content: '';
    }
    :host(.collapsed) .toast-fold::after {
      transform: translateY(-25%) rotate(45deg);
    }
    .toast-hint {
      display: flex;
      gap: var(--space-2);
      color: var(--text-soft);
    }
    .toast-hint::before {
      flex: none;
      width: 1.2em;
      height: 1.2em;
      margin-block-start: 0.15em;
      border: 1px solid;
      border-radius: 50%;
      font-size: 0.85em;
      font-weight: 600;
      line-height: 1.1;
      text-align: center;
      content: 'i' / '';
    }
    .toast-action {
      display: block;
      margin-block-start: var(--space-2);
      color: var(--primary-ink);
      font-weight: 600;
    }
    @keyframes toast {
      from {
        opacity: 0;
        transform: translateY(-1rem);
      }
    }
  `,
})
export class ToastComponent extends ToastBase<ToastContent> {
  readonly content: ToastContent = this.toastPackage.config.payload ?? {};
  folded = false;
  protected pointer = '';
  private readonly translate = inject(TranslateService);
  readonly direction = (this.translate.getLanguageOptions() ?? defaultLanguage).dir;
  readonly closeText = this.translate.instant('common.close');
  readonly element: HTMLElement = inject(ElementRef).nativeElement;

  click(): void {
    // While it fades out, its button still has the focus.
    if (this.state() === 'removed') return;
    this.content.onclick?.();
    if (this.content.foldable) this.folded = !this.folded;
  }

  /** On one of its buttons, Enter presses that button. An expression that ends in `false` would keep it from doing so. */
  protected pressByKey({ target }: Event): void {
    if (target === this.element) this.click();
  }

  close(event: Event): void {
    event.stopPropagation();
    this.remove();
  }

  /** A finger never leaves: a toast that it touched would stay on the button that tries again. */
  override stickAround(): void {
    if (this.pointer !== 'touch') super.stickAround();
  }

  override remove(): void {
    if (this.state() === 'removed') return;
    clearTimeout(this.timeout);
    this.state.set('removed');
    this.element.classList.add('toast-out');
    this.timeout = this.timeoutsService.setTimeout(() => this.toastrService.remove(this.toastPackage.toastId), DISAPPEARS_IN);
  }
}
