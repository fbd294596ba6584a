import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  DestroyRef,
  EventEmitter,
  inject,
  Input,
  OnInit,
  Output,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  ControlContainer,
  FormControl,
  FormGroupDirective,
  FormSubmittedEvent,
  ReactiveFormsModule,
  Validators,
} from '@angular/forms';
import { ErrorStateMatcher } from '@angular/material/core';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, merge } from 'rxjs';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { DatePickerComponent } from '@app/shared/controls/date-and-time/date-picker.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { PhoneNumberDirective } from '@app/shared/form-directives/phone-number.directive';
import type { DateValue, MemberModel } from '../records/member-model';
import { PROFILE_FIELDS, type ProfileField, type ProfileFieldName } from './profile-fields';
import { ProfileForm } from './profile-form';
import { ReadOnlyValueComponent } from './read-only-value.component';

/** One field of the person form, as its table describes it: to fill in, or as text where it can only be read. */
@Component({
  selector: 'pn-profile-field',
  imports: [
    ComboBoxComponent,
    DatePickerComponent,
    FieldLabelComponent,
    MatFormFieldModule,
    MatInputModule,
    PhoneNumberDirective,
    ReactiveFormsModule,
    ReadOnlyValueComponent,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './profile-field.component.html',
  host: { '[class.d-block]': 'isShown', '[hidden]': '!isShown' },
  // The controls inside look for their form no further than here.
  viewProviders: [{ provide: ControlContainer, useExisting: FormGroupDirective }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProfileFieldComponent implements OnInit {
  @Input({ required: true }) name!: ProfileFieldName;
  /** In place of the table's label. */
  @Input() label?: string;
  /** What stands behind the label. */
  @Input() labelNote = '';
  /** The text of a name that breaks the church's rule for names. */
  @Input() patternText = 'validationsMsg.required';
  /** The latest date. */
  @Input() max: DateValue = null;
  /** The field was left. */
  @Output() readonly left = new EventEmitter<void>();
  /** Something was typed or chosen. */
  @Output() readonly changed = new EventEmitter<void>();

  protected readonly form = inject(ProfileForm);
  protected field!: ProfileField;
  protected control!: FormControl;
  protected id = '';
  protected isShown = true;
  protected isReadOnly = false;
  private readonly sent = inject(FormGroupDirective);
  private readonly errors = inject(ErrorStateMatcher);
  private readonly dates = inject(DateFormatService);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly destroyed = inject(DestroyRef);

  ngOnInit(): void {
    this.field = PROFILE_FIELDS[this.name];
    this.id = this.form.idOf(this.name);
    this.control = this.form.memberForm.getControl(this.name);
    this.redrawWithControl();
    const { memberField } = this.field;
    if (!memberField) return;
    this.isShown = this.form.isFieldShown(memberField);
    this.isReadOnly = this.form.isControlInViewMode(memberField);
  }

  protected get member(): MemberModel {
    return this.form.data.Model;
  }

  protected get isRequired(): boolean {
    return this.control.hasValidator(Validators.required);
  }

  /** As long as the message shows. */
  protected get isWrong(): boolean {
    return this.errors.isErrorState(this.control, this.sent);
  }

  protected get message(): string {
    const messages = this.field.kind === 'text' && this.field.messages;
    if (!messages) return this.control.hasError('required') ? 'validationsMsg.required' : this.patternText;
    return messages.find(([error]) => this.control.hasError(error))?.[1] ?? '';
  }

  /** What there is to read. */
  protected get text(): string {
    const { field } = this;
    if (field.kind === 'date') return this.dates.getDateFormat(this.member[field.date]);
    return field.kind === 'select' ? this.textOf(this.control.value) : (this.control.value ?? '');
  }

  protected textOf(key: number | null): string {
    const list = this.field.kind === 'select' ? this.form.data[this.field.list] : [];
    return list.find(({ Key }) => Key === key)?.Value ?? '';
  }

  /** A form has dozens of these, and all that they show hangs on their control and on whether the form was sent. */
  private redrawWithControl(): void {
    const sent = this.form.memberForm.form.events.pipe(filter((event) => event instanceof FormSubmittedEvent));
    merge(this.control.events, sent)
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe(() => this.changes.markForCheck());
  }

  /** The list's own item for no choice leaves the form's field empty, so that a required one asks for an answer. */
  protected choose(value: number): void {
    if (this.field.kind !== 'select') return;
    this.field.keep(this.member, value);
    if (value === this.field.none) this.control.setValue(null);
    this.changed.emit();
  }
}
