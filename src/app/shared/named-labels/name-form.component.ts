import { ChangeDetectionStrategy, Component, DestroyRef, effect, inject, input, output, viewChild } from '@angular/core';
import { FormControl, FormGroup, FormGroupDirective, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import type { RequestOptions } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { Validators } from '../forms/validators';
import { type EntryForm, EntryRowsComponent } from '../requests/entry-rows.component';
import { unlessTaken } from '../requests/refusal';
import { ScreenRequests } from '../requests/screen-requests';

/** Adds a label, such as a category, and stays open for the next; or gives one a new name. */
@Component({
  selector: 'pn-name-form',
  imports: [EntryRowsComponent, MatInputModule, ReactiveFormsModule, TranslatePipe],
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
          (input)="errors = []"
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
    @for (error of errors; track error) {
      <div class="text-red mt-1" role="alert">{{ error }}</div>
    }
    <pn-entry-rows [form]="next" />`,
  host: { class: 'd-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NameFormComponent<Data> {
  /** The present name; without one a label is added. */
  readonly name = input<string>();
  readonly maxLength = input<number>();
  /** Gets the name without blanks around it. */
  readonly save = input.required<(name: string, options?: RequestOptions) => Observable<JsonActionResult<Data>>>();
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
  protected errors: string[] = [];
  private readonly directive = viewChild.required(FormGroupDirective);
  protected readonly next: EntryForm<string> = {
    isBegun: () => !!this.form.value.Name,
    show: (name) => this.directive().resetForm({ Name: name ?? '' }),
  };
  private readonly rows = viewChild.required<EntryRowsComponent<string>>(EntryRowsComponent);

  constructor() {
    effect(() => this.form.setValue({ Name: this.name() ?? '' }));
  }

  protected submit(): void {
    if (this.rows().isFormEmptied) return this.directive().resetForm();
    if (!this.form.valid) return;
    const name = this.form.value.Name!.trim();
    const send = (options?: RequestOptions) => unlessTaken(this.save()(name, options), this.isTaken()?.(name));
    const accepted = ({ ResultData }: JsonActionResult<Data>) => this.saved.emit(ResultData);
    if (this.name()) this.requests.save(send(), accepted, { fieldErrors: (errors) => (this.errors = errors) });
    else this.rows().add({ name, entry: name, send, accepted });
  }
}
