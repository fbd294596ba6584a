import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MailingLabelOptions, MemberPrintDto } from '@app/people';
import { MailingLabelComponent, MailingLabelsOptionsComponent, NO_ADDRESSES } from '@app/people/screens';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { RecordDialogComponent } from '../books/record-dialog.component';
import { ContributionsService } from '../contributions.service';
import { type ContributionsFilterDto } from '../records/filters';

/** Prints address labels for the givers of a filter. */
@Component({
  imports: [MailingLabelComponent, MailingLabelsOptionsComponent, RecordDialogComponent],
  template: `<pn-record-dialog
      titleKey="contributions.printMailingLabels"
      actionKey="exportDialog.downLoad"
      (save)="download(sheet)"
      (dismiss)="closeDialog()"
    >
      <pn-mailing-labels-options [options]="options" [isEnvelopNumberVisible]="false" [(groupByFamily)]="groupByFamily" />
    </pn-record-dialog>
    <pn-mailing-label #sheet hidden [mailingLabelOptions]="options" />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PrintMailingLabelsComponent extends OperationDialog<ContributionsFilterDto> {
  protected readonly options = new MailingLabelOptions();
  protected groupByFamily = !!this.data.IncludeFamilyMembers;
  private readonly service = inject(ContributionsService);
  private readonly dialogs = inject(DialogService);

  protected download(sheet: MailingLabelComponent): void {
    const ExtraInfo = JSON.stringify({ data: { groupByFamily: this.groupByFamily, sortByZipCode: this.options.sortByZipCode } });
    const print = ({ Data }: { Data?: MemberPrintDto[] }) => {
      if (!Data?.length) {
        sheet.closeWindow();
        if (Data) this.dialogs.openAlertDialog(NO_ADDRESSES);
        return;
      }
      sheet.list = Data;
      void sheet.print().then(() => this.closeDialog());
    };
    sheet.createWindow();
    this.requests.ask(this.service.printLabel({ ...this.data, ExtraInfo }), print, () => sheet.closeWindow());
  }
}
