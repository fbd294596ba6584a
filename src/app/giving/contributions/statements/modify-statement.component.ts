import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { PlaceholderField } from '@app/communication';
import { PlaceholderPickerComponent } from '@app/communication/screens';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { EditorComponent } from '@app/shared/editor/editor.component';
import { RecordDialogComponent } from '../books/record-dialog.component';
import { ContributionsService } from '../contributions.service';
import { type StatementTemplate } from '../records/answers';

/** Edits the template from which every giver's statement is made. */
@Component({
  imports: [EditorComponent, FormsModule, PlaceholderPickerComponent, RecordDialogComponent, TranslatePipe],
  template: `<pn-record-dialog
    titleKey="contributions.modifyStatement"
    [fullscreen]="true"
    [isBusy]="!statement || requests.isSaving"
    (save)="save()"
    (dismiss)="closeDialog()"
  >
    @if (statement) {
      <pn-placeholder-picker
        labelKey="letterTemplate.addToTheCertificate"
        [fields]="fields"
        (insert)="editor.inserthtml($event)"
      />
      <pn-editor
        #editor
        [height]="450"
        [aria-label]="'contributions.modifyStatement' | translate"
        [(ngModel)]="statement.Template"
      />
    }
  </pn-record-dialog>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ModifyStatementComponent extends OperationDialog<null> {
  protected statement: StatementTemplate | null = null;
  protected fields: PlaceholderField[] = [];
  private readonly service = inject(ContributionsService);

  constructor() {
    super();
    this.requests.load(this.service.getContributionStatement(), (statement) => {
      this.statement = statement;
      this.fields = statement?.Fields?.map((field) => ({ ...field, Key: field.Description })) ?? [];
    });
  }

  protected save(): void {
    if (this.statement) this.perform(this.service.saveContributionStatementTemplate(this.statement.Template ?? ''));
  }
}
