import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { SelectComponent } from '@app/shared/controls/select.component';
import { nextFieldName } from '@app/shared/custom-fields/field-control-base';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import type { PlaceholderField } from '../records/communication-records';
import { MessageProfileFieldsService } from './message-profile-fields.service';

/** Chooses a field whose value each recipient gets in its place, and hands its placeholder to the text beside it. */
@Component({
  selector: 'pn-placeholder-picker',
  imports: [FieldLabelComponent, FormsModule, IconComponent, SelectComponent, TranslatePipe],
  template: `
    <lbl [for]="boxId" [label]="labelKey | translate" />
    <div class="d-flex align-items-center gap-1">
      <pn-select [name]="boxId" groupBy="groupingName" [list]="options" [bind]="bind" [(ngModel)]="selectedFormField" />
      <button
        type="button"
        class="icon-button"
        [disabled]="!selectedFormField"
        [title]="'letterTemplate.insertField' | translate"
        [attr.aria-label]="'letterTemplate.insertField' | translate"
        (click)="insertFormField()"
      >
        <pn-icon icon="plus-circle" />
      </button>
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
    pn-select {
      flex: 1;
      min-inline-size: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PlaceholderPickerComponent {
  @Input() labelKey = 'messagePage.newMessageModal.addToSMS';
  /** The placeholder, such as "[FIRST_NAME]". */
  @Output() readonly insert = new EventEmitter<string>();

  private readonly profileFields = inject(MessageProfileFieldsService);
  protected readonly boxId = nextFieldName();
  protected readonly bind = { key: 'Description', value: 'Value' };
  protected options = this.profileFields.getMemberFields([]);
  protected selectedFormField = '';

  @Input({ required: true }) set fields(fields: readonly PlaceholderField[] | null | undefined) {
    this.options = this.profileFields.getMemberFields(fields ?? []);
  }

  protected insertFormField(): void {
    this.insert.emit(this.selectedFormField);
    this.selectedFormField = '';
  }
}
