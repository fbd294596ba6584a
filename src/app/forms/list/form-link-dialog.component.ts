import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { FormShareComponent } from '../form-share.component';
import type { FormListItem } from '../records/form-records';

@Component({
  imports: [FormShareComponent, MatDialogClose, ModalTemplateComponent, TranslatePipe],
  template: `<pn-modalTemplate nothing-to-lose>
    <span title>{{ 'forms.formLink' | translate }}</span>
    <pn-form-share content [name]="form.Name" [scrambledId]="form.FromIdEncrypted" />
    <div actions>
      <button type="button" class="btn btn-light" mat-dialog-close>{{ 'common.close' | translate }}</button>
    </div>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FormLinkDialogComponent {
  protected readonly form = inject<FormListItem>(MAT_DIALOG_DATA);
}
