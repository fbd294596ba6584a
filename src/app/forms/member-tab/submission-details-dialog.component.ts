/*
 * Shows one submission for reading only, under a title with the form's name; the details component
 * gets just the id, and this dialog loads nothing itself.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { SubmissionDetailsComponent } from '../submission/submission-details.component';

@Component({
  imports: [ModalTemplateComponent, SubmissionDetailsComponent, TranslatePipe],
  template: `<pn-modalTemplate hideActions>
    <span title dir="auto">{{ 'forms.detailsOf' | translate: { name: data.FormName } }}</span>
    <submission-details content [id]="data.submissionId" [isView]="true" />
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SubmissionDetailsDialogComponent {
  /**
   * The type is only declared here and isn't checked at run time, so whoever opens the dialog must
   * pass both members under these names.
   */
  protected readonly data = inject<{ submissionId: number; FormName: string }>(MAT_DIALOG_DATA);
}
