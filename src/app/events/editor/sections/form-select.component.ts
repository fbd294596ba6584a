import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import type { KeyValue } from '@app/core/data/key-value';
import { PermissionService } from '@app/core/permissions/permission.service';
import { SelectComponent } from '@app/shared/controls/select.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';

/** Chooses one of the church's forms, and offers to make a new one in a second dialog. */
@Component({
  selector: 'pn-form-select',
  imports: [FormsModule, IconComponent, SelectComponent, TranslatePipe],
  template: `
    <label class="caption" [id]="boxId + '-label'" [for]="boxId">{{ label }}</label>
    <pn-select
      [name]="boxId"
      [list]="forms"
      [placeholder]="'common.select' | translate"
      [emptyMessage]="'forms.noFormsAvailable' | translate"
      [footer]="rights.forms.read ? createFormFooter : null"
      [disabled]="disabled"
      [ngModel]="formId"
      (selectionChange)="formIdChange.emit($event)"
    />
    <ng-template #createFormFooter>
      <button type="button" class="btn btn-link" (click)="addNewForm()">
        <pn-icon icon="plus-circle" />{{ 'forms.createNewForm' | translate }}
      </button>
    </ng-template>
  `,
  styleUrl: './section.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FormSelectComponent {
  @Input({ required: true }) boxId = '';
  @Input({ required: true }) label = '';
  @Input({ required: true }) forms: KeyValue<number, string>[] = [];
  @Input() disabled = false;
  /** 0 for none. */
  @Input() formId: number | null = 0;
  @Output() readonly formIdChange = new EventEmitter<number>();
  protected readonly rights = inject(PermissionService).holders;
  private readonly modals = inject(PnModalService);

  addNewForm(): void {
    this.modals.openModal(Actions.Core.Forms.addNewFormUrl, false);
  }
}
