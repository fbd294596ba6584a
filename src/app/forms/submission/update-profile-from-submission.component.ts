/*
 * Shows where a submission's answers differ from the linked person's profile and sends the chosen
 * ones to be taken over. The differences are requested on construction; once the table has been
 * drawn, every row is selected except e-mail addresses. The table reports its selection as rows to
 * include or to leave out, which is turned into plain field ids here. A successful update is
 * announced to other screens and closes the dialog.
 */
import { afterNextRender, ChangeDetectionStrategy, Component, inject, Injector, NgZone, ViewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MemberFieldKey } from '@app/core/enums/enums';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { TABLE } from '@app/shared/table/table';
import { TableComponent } from '@app/shared/table/table.component';
import { GridDataSource, SelectionFilter } from '@app/shared/table/table-records';
import { FormFieldsService } from '../fields/form-fields.service';
import { FormsService } from '../forms.service';
import { FormUserEntryDifference } from '../records/submission-records';

/** Copies chosen answers of the submission, whose id is its data, into the linked person's profile. */
@Component({
  imports: [LabelValuePairComponent, MobileActionDirective, ModalTemplateComponent, TABLE, TranslatePipe],
  templateUrl: './update-profile-from-submission.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class UpdateProfileFromSubmissionComponent extends OperationDialog<number> {
  protected dataSource?: GridDataSource<FormUserEntryDifference>;
  protected selectedFields: number[] = [];
  @ViewChild(TableComponent) private readonly table?: TableComponent;
  private readonly service = inject(FormsService);
  private readonly fields = inject(FormFieldsService);
  private readonly hub = inject(ModalCommunication);
  private readonly injector = inject(Injector);
  private readonly zone = inject(NgZone);

  constructor() {
    super();
    this.requests.load(this.service.getFormUserEntryLinkedToMemberDifferences(this.data), (rows) => {
      // An empty alias counts as missing too, so each row without one gets the label of its member
      // field. No answer at all gives an empty table.
      const named = (rows ?? []).map((row) => ({
        ...row,
        Alias: row.Alias || this.fields.getMemberFieldLabel(row.MemberFieldEnum),
      }));
      this.dataSource = { Data: named, Total: named.length, ServerPaging: false };
      // The table has to be drawn with these rows before they can be selected, hence the wait for
      // the next render. The callback runs outside Angular's zone, so it enters the zone again for
      // the selection to show. The injector is passed because this code runs after construction,
      // where there is no injection context.
      afterNextRender(() => queueMicrotask(() => this.zone.run(() => this.select(named))), { injector: this.injector });
    });
  }

  /** Whoever reads the mail at an address that is taken over may be somebody else, so that is the user's own choice. */
  private select(rows: FormUserEntryDifference[]): void {
    // The order matters: toggling takes an e-mail row off only because everything was selected
    // just before.
    this.table?.selectAll();
    for (const row of rows) if (row.MemberFieldEnum === MemberFieldKey.Email) this.table?.toggleSelectedRow(row);
  }

  protected selectionChanged({ selectAll, selectedOrExcludedIds }: SelectionFilter): void {
    const ids = this.dataSource?.Data?.map((row) => row.FormFieldId) ?? [];
    // With select-all the listed ids are the exceptions, otherwise they are the choice. For rows
    // 1, 2 and 3 and the listed id 2, select-all gives 1 and 3, and without it the result is 2.
    this.selectedFields = ids.filter((id) => selectedOrExcludedIds.includes(id) !== selectAll);
  }

  protected update(): void {
    // Worked out before the request, so it describes what was sent. Leaving the e-mail row
    // unselected is enough to make it false.
    const isAll = this.selectedFields.length === this.dataSource?.Total;
    this.perform(this.service.updatePerson({ UserEntryId: this.data, FormFieldIds: this.selectedFields }), () => {
      this.hub.announceSubmissionProfileUpdated(isAll);
      this.closeDialog();
    });
  }
}
