import { CdkDragHandle } from '@angular/cdk/drag-drop';
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  ComponentRef,
  ElementRef,
  EventEmitter,
  inject,
  Injector,
  Input,
  OnInit,
  Output,
  ViewChild,
  ViewContainerRef,
} from '@angular/core';
import { FormsModule, Validators } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { objectDeepCopy } from '@app/core/base/values';
import { takesAnswer } from '@app/core/enums/control-kinds';
import { ControlType } from '@app/core/enums/enums';
import { pressCount } from '@app/core/layers/press-count';
import { CustomFieldComponent } from '@app/shared/custom-fields/custom-field.component';
import { FieldCondition, readCondition, writeCondition } from '@app/shared/custom-fields/field-condition';
import { builderFieldToControlConfig } from '@app/shared/custom-fields/field-settings';
import { IconComponent } from '@app/shared/icon/icon.component';
import type { ControlChange, EditControlBase } from '../editors/edit-control-base';
import { fieldEditComponents } from '../editors/field-edit-components';
import type { BuilderControl, PaletteItem } from './builder-records';
import { bindEditComponents, staticControls } from './builder-tokens';
import { FieldConditionsComponent } from './field-conditions.component';
import { clearLostCondition } from './lost-conditions';

/** What Cancel puts back. Where the control stands and its stored id are not the editor's to undo. */
type Editable = Pick<BuilderControl, 'alias' | 'options' | 'value' | 'validations' | 'config'>;

/** One placed control: a bar with its actions over its preview or, in edit mode, its editor. */
@Component({
  selector: 'pn-com',
  imports: [
    CdkDragHandle,
    CustomFieldComponent,
    FieldConditionsComponent,
    FormsModule,
    IconComponent,
    MatSlideToggle,
    TranslatePipe,
  ],
  templateUrl: './control-host.component.html',
  styleUrl: './control-host.component.scss',
  host: { role: 'group', tabindex: '-1', '[attr.aria-label]': 'name', '[class.ctrl-edit-mode]': '!!editor' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ControlHostComponent implements OnInit {
  @Input({ required: true }) control!: BuilderControl;
  @Input() disabled = false;
  @Input() withValidations = false;
  @Input() isAllowAddControlCondition = false;
  @Input() allControls: BuilderControl[] = [];
  @Output() readonly saved = new EventEmitter<BuilderControl>();
  @Output() readonly deleteClick = new EventEmitter<void>();
  @Output() readonly duplicate = new EventEmitter<void>();
  /** By the arrow keys: one place up (-1) or down (1). */
  @Output() readonly moved = new EventEmitter<-1 | 1>();

  protected readonly pressCount = pressCount;
  /** The preview is drawn anew for each new copy. */
  protected ctrolViewValue!: BuilderControl;
  protected editor?: ComponentRef<EditControlBase>;
  private oldValue?: Editable;

  @ViewChild('handle') readonly handle?: ElementRef<HTMLElement>;
  @ViewChild('place', { read: ViewContainerRef, static: true }) private readonly place!: ViewContainerRef;
  private readonly editors = inject(bindEditComponents, { optional: true }) ?? fieldEditComponents;
  private readonly palette = inject(staticControls);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  get invalid(): boolean {
    return !!this.editor?.instance.form.invalid;
  }

  /** The key of what the bar calls this kind of control. */
  protected get componenttypeName(): string {
    return this.paletteItem ? `staticControls.${this.paletteItem.alias}` : 'forms.profileField';
  }

  private get paletteItem(): PaletteItem | undefined {
    return this.palette.find(({ ControlType: type }) => type === this.control.ControlType);
  }

  /** A description's label is its whole formatted text. */
  protected get name(): string | null {
    return (this.control.ControlType !== ControlType.description && this.control.alias) || null;
  }

  /** A stored card doesn't say that its kind is for one use; the palette does. */
  protected get allowDuplicate(): boolean {
    return !this.control.isForOneUse && !this.paletteItem?.isForOneUse;
  }

  protected get canEdit(): boolean {
    return !!this.editors[this.control.ControlType];
  }

  protected get hasSwitches(): boolean {
    return this.withValidations && takesAnswer(this.control);
  }

  protected get condition(): FieldCondition {
    return readCondition(this.control.config);
  }

  protected get isRequired(): boolean {
    return !!this.control.validations?.includes(Validators.required);
  }

  protected set isRequired(isRequired: boolean) {
    const others = (this.control.validations ?? []).filter((validator) => validator !== Validators.required);
    this.control.validations = isRequired ? [...others, Validators.required] : others;
  }

  ngOnInit(): void {
    this.showPreview();
    if (this.control.editMode) this.loadEditComponent();
  }

  protected loadEditComponent(): void {
    const { control } = this;
    const type = this.editors[control.ControlType];
    control.editMode = !!type;
    if (!type) return;
    this.keepOldValue();
    this.editor = this.place.createComponent(type);
    const { instance } = this.editor;
    const kind = { controlType: control.ControlType, preventEditOptions: !!control.preventEditOptions };
    Object.assign(instance, kind, builderFieldToControlConfig(control));
    instance.output.subscribe((change) => this.changeInCom(change));
    instance.saveControl.subscribe(({ closeEditMode }) => this.saveControl(closeEditMode));
    // A control that was added by a tap lands at the end, which may be out of sight.
    afterNextRender(() => this.element.scrollIntoView?.({ block: 'nearest' }), { injector: this.injector });
  }

  protected saveControl(closeEditMode = true): void {
    if (!this.isEditAccepted()) return;
    if (closeEditMode) this.closeEditor();
    else this.keepOldValue();
    this.saved.emit(this.control);
  }

  protected cancelControl(): void {
    const { control } = this;
    const { value, ...rest } = this.oldValue!;
    // A page card may have been stored, and so got its id, while its editor was open.
    Object.assign(control, rest, { value: isRecord(value) && control.id ? { ...value, id: control.id } : value });
    if (this.isAllowAddControlCondition) clearLostCondition(control, this.allControls);
    this.closeEditor();
  }

  /** What an open editor holds is saved too: it must not stay on the screen as if it were. */
  protected duplicateControl(): void {
    if (this.editor && !this.isEditAccepted()) return;
    this.duplicate.emit();
    if (this.editor) this.saveControl();
  }

  protected conditionChanged(change: FieldCondition): void {
    this.control.config = writeCondition({ ...this.condition, ...change });
  }

  /** Submitting the editor's form shows its messages. */
  private isEditAccepted(): boolean {
    const { form } = this.editor!.instance;
    form.onSubmit(new Event('submit'));
    return !form.invalid;
  }

  private changeInCom({ value, ...rest }: ControlChange): void {
    if (value && isRecord(this.control.value)) Object.assign(this.control.value, value);
    Object.assign(this.control, rest);
  }

  /** New options all have the key 0, and a choice control tells its options apart by their keys. */
  private showPreview(): void {
    this.ctrolViewValue = { ...this.control, options: this.control.options?.map((option, key) => ({ ...option, key })) };
  }

  private keepOldValue(): void {
    const { alias, options, value, validations, config } = this.control;
    this.oldValue = objectDeepCopy({ alias, options, value, validations, config });
  }

  private closeEditor(): void {
    this.place.clear();
    this.editor = undefined;
    this.control.editMode = false;
    this.showPreview();
    // The button that had the focus may be gone.
    this.element.focus({ preventScroll: true });
  }
}

function isRecord(value: unknown): value is object {
  return typeof value === 'object' && value !== null;
}
