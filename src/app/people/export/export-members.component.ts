import { ChangeDetectionStrategy, Component, inject, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { type LetterTemplateDto, LetterTemplateType } from '@app/communication';
import { TemplateBuilderComponent } from '@app/communication/screens';
import { MemberFields } from '@app/core/constants/fields';
import { ModalWidth } from '@app/core/constants/limits';
import { Security } from '@app/core/constants/security';
import { ExportType } from '@app/core/enums/enums';
import { DownloadService } from '@app/core/native/download.service';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { SelectComponent } from '@app/shared/controls/select.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { canPrint } from '@app/shared/print/can-print';
import { DirectoryOptionsComponent } from './directory-options.component';
import { ExportMemberDataService, type PrintAnswer } from './export-member-data.service';
import { ExportMembersModel } from './export-members-model';
import type { ExportDialogData, PeopleExportData } from './export-options';
import { DirectoryPreviewComponent } from './layouts/directory-preview.component';
import { MailingLabelComponent, NO_ADDRESSES } from './layouts/mailing-label.component';
import { NameTagsComponent } from './layouts/name-tags.component';
import type { PrintLayout } from './layouts/print-layout';
import { QrCardPreviewComponent } from './layouts/qr-card-preview.component';
import { MailingLabelsOptionsComponent } from './mailing-labels-options.component';
import type { MemberPrintDto } from './member-print-dto';
import { QrCardOptionsComponent } from './qr-card-options.component';

/** Turns the people of a list into a file that the service builds, or into pages that the browser prints. */
@Component({
  selector: 'pn-members-export',
  imports: [
    DirectoryOptionsComponent,
    DirectoryPreviewComponent,
    FormsModule,
    MailingLabelComponent,
    MailingLabelsOptionsComponent,
    MobileActionDirective,
    ModalTemplateComponent,
    NameTagsComponent,
    QrCardOptionsComponent,
    QrCardPreviewComponent,
    SelectComponent,
    TemplateBuilderComponent,
    TranslatePipe,
  ],
  templateUrl: './export-members.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ExportMembersComponent extends OperationDialog<ExportDialogData> {
  private readonly translate = inject(TranslateService);
  private readonly security = inject(MemberSecurityService);
  private readonly service = inject(ExportMemberDataService);
  private readonly dialogs = inject(DialogService);
  private readonly downloads = inject(DownloadService);
  private readonly pane = inject(MatDialogRef);
  /** There is none for the formats that are files. */
  private readonly layout = viewChild<PrintLayout>('layout');

  readonly model = new ExportMembersModel();
  protected readonly ExportType = ExportType;
  protected readonly exportFormatList = this.offeredFormats();
  protected letterTemplateDto: LetterTemplateDto = this.data.formId
    ? { TemplateType: LetterTemplateType.Form, FormId: this.data.formId }
    : { TemplateType: LetterTemplateType.Letter };
  protected membersListToExport: MemberPrintDto[] = [];
  protected isPreparing = false;

  constructor() {
    super();
    this.model.qrCardOptions.title = this.translate.instant('exportDialog.churchMembershipCard');
  }

  /** A letter needs the wide dialog. */
  changeFormatList(frame: ModalTemplateComponent): void {
    const isLetter = this.model.selectedFormat === ExportType.Letter;
    this.pane.addPanelClass('active-transition').updateSize(`${isLetter ? ModalWidth.lg : ModalWidth.md}px`);
    if (!isLetter && frame.isFullscreen) frame.expandWindow();
    // The new format's uploader starts empty.
    this.model.qrCardOptions.image = null;
  }

  download(): void {
    const { data, model } = this;
    const template = this.letterTemplateDto.Template;
    const isLetter = model.selectedFormat === ExportType.Letter;
    if (this.isPreparing || (isLetter && !template)) return;
    const request = model.request(template);
    if (!('url' in data) || data.formId) return this.closeDialog(request);
    const filter = { ...data.filter, ...request };
    const layout = this.layout();
    if (!layout && !isLetter) {
      this.service.exportMembers(data.url, filter);
      return this.finish(data);
    }
    this.isPreparing = true;
    const failed = () => void (this.isPreparing = false);
    if (layout)
      this.requests.ask(
        this.service.membersBulkOperation(data.url, filter),
        (answer) => void this.print(layout, answer, data),
        failed,
      );
    // Until the letters are there, what was typed stands nowhere else.
    else
      this.requests.ask(
        this.service.getLetters(data.url, filter),
        (letters) => {
          if (!letters) return failed();
          void this.downloads.save(letters);
          this.finish(data);
        },
        failed,
      );
  }

  private async print(layout: PrintLayout, { Data }: PrintAnswer, data: PeopleExportData): Promise<void> {
    if (!Data) {
      this.isPreparing = false;
      return;
    }
    this.membersListToExport = Data;
    if (layout instanceof MailingLabelComponent && !Data.length) this.dialogs.openAlertDialog(NO_ADDRESSES);
    else await layout.print();
    this.finish(data);
  }

  private finish({ callBackAfterCreate }: PeopleExportData): void {
    callBackAfterCreate();
    this.closeDialog();
  }

  private offeredFormats(): { Key: ExportType; Value: string }[] {
    const isPaper = canPrint && !this.data.formId;
    const formats: [ExportType, string, boolean][] = [
      [ExportType.Excel, 'exportDialog.formatTypes.excel', true],
      [
        ExportType.MailingLabel,
        'exportDialog.formatTypes.mailingLabels',
        isPaper && this.security.isMemberFieldEnabled(MemberFields.AddressLine),
      ],
      [ExportType.Directory, 'exportDialog.formatTypes.directory', isPaper],
      [ExportType.NameTags, 'exportDialog.formatTypes.nameTags', isPaper],
      [ExportType.QrCode, 'exportDialog.formatTypes.exportQr', isPaper],
      [ExportType.QrCard, 'exportDialog.formatTypes.qrCard', isPaper],
      [
        ExportType.Letter,
        'exportDialog.formatTypes.letter',
        this.security.isAllowedConstruct(Security.Constructs.Members, Security.Permissions.Letter),
      ],
    ];
    return formats
      .filter(([, , isOffered]) => isOffered)
      .map(([Key, textKey]) => ({ Key, Value: this.translate.instant(textKey) }));
  }
}
