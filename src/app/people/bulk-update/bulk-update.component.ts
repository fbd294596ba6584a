/*
 * Moves fields between two lists of its model: memberFields, which can still be picked, and
 * fieldsToUpdate, the picked rows that take a value. ngOnInit has the manager load the fields, and
 * it hands them back through offerFields; adding or removing a row calls offerFields again, so a
 * picked field isn't offered twice. After the checks and the confirmation, the rows pass through
 * toFieldValue to the callback in the dialog data, and perform runs what that returns.
 */
import { ChangeDetectionStrategy, Component, inject, Injector, OnInit } from '@angular/core';
import { FormsModule, NgForm, Validators } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { ControlType, MemberEntryType } from '@app/core/enums/enums';
import { pressCount } from '@app/core/layers/press-count';
import { TranslateService } from '@app/core/translate/translate.service';
import { nextRender } from '@app/core/utilities/next-render';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { CustomFieldComponent } from '@app/shared/custom-fields/custom-field.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { hasValue } from '@app/shared/custom-fields/values/field-value';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { BulkUpdateManager } from './bulk-update.manager';
import type { BulkUpdateDialogData } from './bulk-update-dialog-data';
import { type BulkUpdateField, toFieldValue } from './bulk-update-field';

/** Gathers the fields, each with one value, that all people of a selection get. */
@Component({
  selector: 'pn-bulk-update',
  imports: [
    ComboBoxComponent,
    CustomFieldComponent,
    FieldLabelComponent,
    FormsModule,
    IconComponent,
    MobileActionDirective,
    ModalTemplateComponent,
    ScrollToInvalidControlDirective,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './bulk-update.component.html',
  styleUrl: './bulk-update.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BulkUpdateComponent extends OperationDialog<BulkUpdateDialogData> implements OnInit {
  protected readonly pressCount = pressCount;
  readonly model = this.initModel();
  /**
   * Built in a field initializer, so the manager's own inject() calls run in an injection context.
   * It gets this component as its view and calls offerFields or closeDialog on it.
   */
  private readonly manager = new BulkUpdateManager(this, this.requests);
  private readonly dialogs = inject(DialogService);
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);
  private allFields: BulkUpdateField[] = [];

  ngOnInit(): void {
    this.manager.getLists();
  }

  /**
   * Called with a list, it replaces the full one; called without, it filters the kept one again.
   * With A, B and C known and B picked, A and C are offered. Filtering keeps the order, so a
   * removed row returns to its old place.
   */
  offerFields(fields = this.allFields): void {
    const { model } = this;
    this.allFields = fields;
    model.memberFields = fields.filter(({ id }) => !model.fieldsToUpdate.some((row) => row.id === id));
  }

  addNewFieldToUpdate(id: string): void {
    const { model } = this;
    const field = model.memberFields.find((one) => one.id === id);
    // An id that isn't on offer, such as one already picked, adds no second row.
    if (!field) return;
    // An empty row would erase the field of everybody. A switch that isn't touched is off.
    const validations = field.MemberEntryType === MemberEntryType.Boolean ? [] : [Validators.required];
    // The row is a copy: a value set on it stays out of allFields, so a field that is removed and
    // added again starts without it.
    model.fieldsToUpdate.push({ ...field, validations });
    this.offerFields();
    // The list forgets a choice only once it was drawn with it.
    void nextRender(this.injector).then(() => (model.selectedField = null));
  }

  /**
   * Finds the row by identity, so it needs the very object from fieldsToUpdate, not a copy.
   */
  removeFieldFromBulkUpdate(row: BulkUpdateField): void {
    const { model } = this;
    model.fieldsToUpdate = model.fieldsToUpdate.filter((one) => one !== row);
    this.offerFields();
  }

  isComboBox(row: BulkUpdateField): boolean {
    return row.ControlType === ControlType.ComboBox;
  }

  /** A combo box has no validation of its own here. */
  isMissing(row: BulkUpdateField): boolean {
    return this.isComboBox(row) && !hasValue(row.value);
  }

  /** Told after the key: a text without one is a new name. */
  comboBoxTextChanged(text: string, row: BulkUpdateField): void {
    // A key such as 12 is a number other than 0 and stays; undefined, null or 'Smith' gives NaN or
    // 0, so the text takes its place.
    if (!Number(row.value)) row.value = text;
  }

  openBulkUpdateConfirmMsg(form: NgForm): void {
    if (form.invalid || this.model.fieldsToUpdate.some((row) => this.isMissing(row))) return;
    const msg = this.translate.instantHtml('manageMemberFields.bulkUpdateConfirmMsg', { count: this.data.countOfMembers });
    const question = { msg, actionKey: 'dialog.ok', actionClass: 'btn-primary' };
    this.dialogs.openDefaultConfirmMsg(question, (isConfirmed) => isConfirmed && this.updateSelectedFields());
  }

  updateSelectedFields(): void {
    // Checks nothing itself; openBulkUpdateConfirmMsg has done so before asking.
    this.perform(this.data.callBackAfterUpdate(this.model.fieldsToUpdate.map(toFieldValue)));
  }

  private initModel() {
    return {
      /** The fields that can still be added. */
      memberFields: [] as BulkUpdateField[],
      fieldsToUpdate: [] as BulkUpdateField[],
      selectedField: null as string | null,
    };
  }
}
