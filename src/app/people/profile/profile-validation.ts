import { DestroyRef, ElementRef, inject, Injectable, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, map, startWith, type Subscription, take } from 'rxjs';
import { firstValidationError } from '@app/core/base/base-component';
import { lastPress } from '@app/core/layers/first-heard';
import { ErrorReporter } from '@app/core/reporting/error-reporter';
import { nextRender } from '@app/core/utilities/next-render';
import { MemberFormService } from './member-form.service';

/** Checks the person form before it is saved, and shows what is wrong with it. */
@Injectable()
export class ProfileValidation {
  private readonly memberForm = inject(MemberFormService).memberForm;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly reporter = inject(ErrorReporter);
  private readonly injector = inject(Injector);
  private readonly destroyed = inject(DestroyRef);
  private waitingForChecks?: Subscription;

  /** The fields show their messages once their form counts as submitted. */
  showMessages(): void {
    this.host.querySelector('form')!.dispatchEvent(new Event('submit', { cancelable: true }));
  }

  /** Waits for a number or address that is still being checked; goes on once, however often Save is pressed meanwhile. */
  whenValid(proceed: () => void): void {
    const { form } = this.memberForm;
    const controls = Object.values(form.controls);
    this.showMessages();
    this.waitingForChecks?.unsubscribe();
    // Whoever is led to an empty name types it now: a check that ends meanwhile would send half of it.
    if (controls.some(({ invalid }) => invalid)) return void this.reportHiddenErrors();
    // A section that was drawn meanwhile has begun the check anew, without an event: it would end without one, too.
    for (const control of controls) if (control.pending) control.updateValueAndValidity();
    const pressed = lastPress();
    this.waitingForChecks = form.events
      .pipe(
        map(() => form.status),
        startWith(form.status),
        filter((status) => status !== 'PENDING'),
        take(1),
        takeUntilDestroyed(this.destroyed),
      )
      .subscribe(() => {
        if (this.memberForm.isValid) return proceed();
        // What the check has found may stand far above the button. Whoever does something else by now keeps the cursor.
        if (lastPress() === pressed) this.showMessages();
        void this.reportHiddenErrors();
      });
  }

  /** A form that can't be sent and doesn't say why is a fault of the program. */
  private async reportHiddenErrors(): Promise<void> {
    await nextRender(this.injector);
    if (firstValidationError(this.host)) return;
    const faults = Object.entries(this.memberForm.form.controls)
      .filter(([, control]) => control.invalid)
      .flatMap(([name, { errors }]) =>
        errors
          ? Object.keys(errors).map((key) => [name + key, `Key control: ${name}, keyError: ${key}`])
          : [[name, 'invalid with no error']],
      );
    this.reporter.report(`Member validation went wrong = ${JSON.stringify(Object.fromEntries(faults))}`);
  }
}
