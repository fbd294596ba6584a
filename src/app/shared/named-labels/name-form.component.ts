import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { FormControl, FormGroup, FormGroupDirective, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { Validators } from '../forms/validators';
import { EntrySeries } from '../requests/entry-series';
import { type NewName, unlessTaken } from '../requests/new-name';
import { ScreenRequests } from '../requests/screen-requests';

/** Adds a label, such as a category, and stays open for the next; or gives one a new name. */
@Component({
  selector: 'pn-name-form',
  imports: [MatInputModule, ReactiveFormsModule, TranslatePipe],
  template: `<form class="d-flex align-items-start gap-2" [formGroup]="form" (ngSubmit)="submit()">
      <mat-form-field class="flex-fill" subscriptSizing="dynamic">
        <input
          matInput
          formControlName="Name"
          autocomplete="off"
          [errorStateMatcher]="afterSubmit"
          dir="auto"
          [attr.maxlength]="maxLength()"
          [placeholder]="'common.nameOfThing' | translate"
          [attr.aria-label]="'common.nameOfThing' | translate"
          (input)="shown = undefined"
        />
        <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
      </mat-form-field>
      <button type="submit" class="btn btn-primary" [disabled]="name() && requests.isSaving">
        {{ 'common.save' | translate }}
      </button>
      @if (name()) {
        <button type="button" class="btn btn-link" (click)="cancelled.emit()">{{ 'common.cancel' | translate }}</button>
      }
    </form>
    @if (shown?.isTaken) {
      <div class="text-red mt-1" role="alert">{{ 'calendar.nameIsExist' | translate }}</div>
    }`,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NameFormComponent<Data> {
  /** The present name; without one a label is added. */
  readonly name = input<string>();
  readonly maxLength = input<number>();
  /** Gets the name without blanks around it. */
  readonly save = input.required<(name: string) => Observable<JsonActionResult<Data>>>();
  /** For labels of which no two may have one name. */
  readonly isTaken = input<(name: string) => Observable<boolean>>();
  readonly saved = output<Data>();
  readonly cancelled = output();

  protected readonly form = new FormGroup({ Name: new FormControl('', Validators.requiredValidators) });
  /** Passing through the empty field on the way to the list is no mistake. */
  protected readonly afterSubmit = {
    isErrorState: (_: unknown, form: { submitted: boolean } | null) => !!form?.submitted && this.form.invalid,
  };
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  protected shown?: NewName;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly directive = viewChild.required(FormGroupDirective);
  private readonly series = new EntrySeries<NewName>(this.requests, {
    element: () => this.element,
    isBegun: () => !!this.form.value.Name,
    show: (entry) => {
      this.directive().resetForm({ Name: entry?.Name ?? '' });
      this.shown = entry ?? undefined;
    },
  });

  constructor() {
    effect(() => this.form.setValue({ Name: this.name() ?? '' }));
  }

  protected submit(): void {
    if (this.series.hasJustSent) return this.directive().resetForm();
    if (!this.form.valid) return;
    const entry: NewName = { Name: this.form.value.Name!.trim() };
    const request = unlessTaken(entry, this.save()(entry.Name), this.isTaken()?.(entry.Name));
    const saved = ({ ResultData }: JsonActionResult<Data>) => this.saved.emit(ResultData);
    this.shown = entry;
    if (this.name()) this.requests.save(request, saved);
    else this.series.send(entry, request, saved);
  }
}
