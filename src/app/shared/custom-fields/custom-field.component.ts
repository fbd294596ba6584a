import {
  booleanAttribute,
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  DoCheck,
  EventEmitter,
  forwardRef,
  inject,
  Input,
  OnChanges,
  OnDestroy,
  Output,
  SimpleChanges,
  Type,
  ViewChild,
  ViewContainerRef,
} from '@angular/core';
import { ControlContainer, FormControl, FormGroup, NG_VALUE_ACCESSOR } from '@angular/forms';
import { BaseValueAccessor } from '@app/core/base/base-value-accessor';
import { hasParts } from '@app/core/enums/control-kinds';
import { untilLoaded } from '@app/core/start/until-loaded';
import { TranslateService } from '@app/core/translate/translate.service';
import { bindingComponents, searchBindingComponents } from './binding-components';
import { editExtras, searchExtras } from './control-extras';
import { customFieldConfig } from './custom-field-config';
import { DrawnField, type FieldBinding, nextFieldName } from './drawn-field';
import type { FieldConfig } from './field-config';
import { FieldViewComponent } from './field-view.component';

/** The configuration behind each object that a field has reported, so that none is wrapped twice. */
const configurations = new WeakMap<FieldConfig, FieldConfig>();

/**
 * One field of a form or of a person's record, drawn by the control that its type names. A page binds the
 * field's configuration to it. The field's own value stands in the configuration's `value`, and while it
 * can be edited it has a control in the surrounding form, whose validity so includes it.
 */
@Component({
  selector: 'custom-field',
  imports: [FieldViewComponent],
  templateUrl: './custom-field.component.html',
  host: { class: 'form-group d-block', '[class.searchable]': 'searchable' },
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => CustomFieldComponent), multi: true }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CustomFieldComponent extends BaseValueAccessor<FieldConfig> implements DoCheck, OnChanges, OnDestroy {
  @Input({ transform: booleanAttribute }) disabled = false;
  /** The field belongs to a form, not to a person's record. */
  @Input({ transform: booleanAttribute }) isForms = false;
  @Input({ transform: booleanAttribute }) isView = false;
  @Input({ transform: booleanAttribute }) searchable = false;
  /** The field's new value. */
  @Output() readonly change = new EventEmitter<any>();

  instanceComponent?: DrawnField;
  protected config?: FieldConfig;

  @ViewChild('place', { read: ViewContainerRef, static: true }) private readonly place!: ViewContainerRef;
  private readonly components = inject(bindingComponents);
  private readonly settings = inject(customFieldConfig);
  private readonly translate = inject(TranslateService);
  private readonly container = inject(ControlContainer, { optional: true, skipSelf: true });
  private formControl?: FormControl;
  private nameInForm?: string;
  /** A control whose code arrives after another one was asked for is not drawn. */
  private turn = 0;

  constructor() {
    super(inject(ChangeDetectorRef));
  }

  ngOnChanges({ isView, searchable, disabled }: SimpleChanges): void {
    if (isView || searchable) this.loadComponent();
    else if (disabled) this.applyDisabled();
  }

  ngDoCheck(): void {
    // What is made by code has it called by whoever made it.
    (this.instanceComponent as Partial<DoCheck> | undefined)?.ngDoCheck?.();
  }

  ngOnDestroy(): void {
    this.turn++;
    this.removeControl();
  }

  override writeValue(config: FieldConfig | null | undefined): void {
    if (!config) return;
    this.config = configurations.get(config) ?? config;
    this.value = this.withLiveValue(this.config);
    this.loadComponent();
  }

  /** Draws the control of the field's type; in view mode there is none. */
  loadComponent(): void {
    this.removeControl();
    this.place.clear();
    const turn = ++this.turn;
    const { config } = this;
    const entry = config && !this.isView && (this.searchable ? searchBindingComponents : this.components)[config.ControlType];
    if (!entry) return;
    this.formControl = new FormControl({ value: answerIn(config), disabled: this.disabled }, config.validations);
    if (!('load' in entry)) return this.draw(entry, config, this.formControl);
    // The form waits for a required value from the start, not only when the control has arrived.
    this.joinForm(nextFieldName(), this.formControl);
    void untilLoaded(entry.load).then((type) => turn === this.turn && this.draw(type, config, this.formControl!));
  }

  /** A field that goes away, or is only shown, must not keep the form from being sent. */
  removeControl(): void {
    const name = this.nameInForm;
    this.instanceComponent = this.formControl = this.nameInForm = undefined;
    if (name) this.changeForm((form) => form.removeControl(name));
  }

  private draw(type: Type<DrawnField>, config: FieldConfig, formControl: FormControl): void {
    const control = this.place.createComponent(type).instance;
    const { label, options = [], value } = this.settings.toInstance(config, this.translate);
    const extras = this.searchable ? searchExtras(config) : editExtras(config, this.isForms);
    Object.assign(control, { label, options, value, disabled: this.disabled }, extras);
    control.setValue(value);
    control.ngControl = { control: formControl, formDirective: this.container?.formDirective as FieldBinding['formDirective'] };
    control.changed.push((changed) => {
      config.value = changed;
      formControl.setValue(answerIn(config));
      control.setValue(changed);
      this.change.emit(changed);
    });
    control.touched.push(() => {
      formControl.markAsTouched();
      this.touch();
    });
    this.instanceComponent = control;
    if (this.nameInForm) control.identifier = this.nameInForm;
    else this.joinForm(control.identifier, formControl);
  }

  private joinForm(name: string, formControl: FormControl): void {
    this.nameInForm = name;
    this.changeForm((form) => form.addControl(name, formControl));
  }

  /** Nobody can fill in a disabled field, so it is left out of the form's validity too. */
  private applyDisabled(): void {
    if (this.instanceComponent) this.instanceComponent.disabled = this.disabled;
    if (this.disabled) this.formControl?.disable();
    else this.formControl?.enable();
  }

  /** What the page shows of the form's validity may be drawn already, so the form changes after this round. */
  private changeForm(change: (form: FormGroup) => void): void {
    const form = this.container?.control as FormGroup | null | undefined;
    if (form) void Promise.resolve().then(() => change(form));
  }

  /** The configuration whose `value`, when the page sets it, reaches the control. */
  private withLiveValue(config: FieldConfig): FieldConfig {
    const live = new Proxy(config, {
      set: (target, name: string, value) => {
        target[name] = value;
        if (name !== 'value') return true;
        if (this.instanceComponent) this.instanceComponent.value = value;
        else this.formControl?.setValue(value);
        return true;
      },
    });
    configurations.set(live, config);
    return live;
  }
}

/** A name or an address of which every part is empty, as after "Clear", doesn't answer a mandatory field. */
function answerIn(field: FieldConfig): unknown {
  return hasParts(field) && !Object.values(field.value ?? {}).some(Boolean) ? null : field.value;
}
