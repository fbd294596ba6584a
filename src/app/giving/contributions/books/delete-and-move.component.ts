import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable } from 'rxjs';
import { type JsonActionResult } from '@app/core/data/json-action-result';
import { KeyValue } from '@app/core/data/key-value';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { ConfirmTemplateComponent } from '@app/shared/dialogs/confirm-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';

export interface DeleteAndMove {
  msgKey: string;
  targets: KeyValue<number, string>[];
  targetId: number | null;
  remove(targetId: number | null): Observable<JsonActionResult>;
}

/** Asks which fund or method takes over the gifts of one that is deleted. */
@Component({
  imports: [ConfirmTemplateComponent, FieldLabelComponent, FormsModule, SelectComponent, TranslatePipe],
  template: `<confirm-template (onClose)="closeDialog()">
    <ng-container ngProjectAs="[title]">{{ 'dialog.confirmDialog.title' | translate }}</ng-container>
    <div content>
      <p>{{ data.msgKey | translate }}</p>
      <lbl for="target" [label]="'contributions.moveContributionsTo' | translate" />
      <pn-select name="target" [list]="data.targets" [(ngModel)]="data.targetId" />
    </div>
    <ng-container ngProjectAs="[actions]">
      <button type="button" class="btn btn-link" (click)="closeDialog()">{{ 'common.close' | translate }}</button>
      <button type="button" class="btn btn-danger" cdkFocusInitial [disabled]="requests.isSaving" (click)="remove()">
        {{ 'common.Delete' | translate }}
      </button>
    </ng-container>
  </confirm-template>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DeleteAndMoveComponent extends OperationDialog<DeleteAndMove> {
  protected remove(): void {
    this.perform(this.data.remove(this.data.targetId), () => this.closeDialog(true));
  }
}
