import { booleanAttribute, computed, DestroyRef, Directive, ElementRef, inject, Input, OnDestroy, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { debounceTime, first } from 'rxjs';
import { REQUEST_ACTIVITY } from '@app/core/data/request-activity';
import { noteDropped } from '@app/core/layers/note-dropped';
import { MobileActionDirective } from '../mobile-action/mobile-action.directive';

/** Requests that follow each other this quickly belong to one save. */
const PAUSE = 100;

/** A second click on a save button does nothing while what the first one sent is still on its way. */
@Directive({
  selector: '[pnDisableButtonFormSubmit]',
  host: {
    '[class.is-working]': 'isWorking()',
    '[attr.aria-busy]': 'isWorking() || null',
    // Not `disabled`, which would take the focus from the button.
    '[attr.aria-disabled]': 'isSending() || null',
  },
})
export class DisableButtonFormSubmitDirective implements OnDestroy {
  /** A form that can't be sent yet keeps nothing busy. */
  @Input('pnDisableButtonFormSubmit') form?: { valid: boolean | null } | null | '';
  /** Shows that the button works. */
  @Input({ transform: booleanAttribute }) withLoading = false;
  protected readonly isSending = signal(false);
  protected readonly isWorking = computed(() => this.isSending() && this.withLoading);

  private readonly button = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly mobileAction = inject(MobileActionDirective, { self: true, optional: true });
  private readonly requestActivity = inject(REQUEST_ACTIVITY);
  private readonly destroyed = inject(DestroyRef);

  constructor() {
    // Capturing, so that no other listener of the button hears the second click.
    this.button.addEventListener('click', this.guard, true);
  }

  ngOnDestroy(): void {
    this.button.removeEventListener('click', this.guard, true);
  }

  private readonly guard = (event: Event): void => {
    if (this.isSending()) {
      event.preventDefault();
      event.stopImmediatePropagation();
      noteDropped(event, 'what the button sent before is still on its way');
    } else if (!this.form || this.form.valid) {
      this.setSending(true);
      this.requestActivity
        .pipe(
          debounceTime(PAUSE),
          first((count) => count === 0),
          takeUntilDestroyed(this.destroyed),
        )
        .subscribe({ next: () => this.setSending(false), error: () => {} });
    }
  };

  private setSending(isSending: boolean): void {
    this.isSending.set(isSending);
    if (this.mobileAction) this.mobileAction.loading = this.isWorking();
  }
}
