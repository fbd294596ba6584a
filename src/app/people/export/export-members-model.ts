import { BulkOperationType, ExportType } from '@app/core/enums/enums';
import { DirectoryOptions, type ExportRequest, MailingLabelOptions, QrCardOptions } from './export-options';

/** What has been chosen in the export dialog. */
export class ExportMembersModel {
  selectedFormat = ExportType.Excel;
  /** One entry for each family instead of each person. It stays when another format is chosen. */
  groupByFamily = false;
  readonly qrCardOptions = new QrCardOptions();
  readonly directoryOptions = new DirectoryOptions();
  readonly mailingLabelOptions = new MailingLabelOptions();

  /** The directory and the cards share this choice. */
  includePictureChanged(isIncluded: boolean): void {
    this.qrCardOptions.includePicture = this.directoryOptions.includePicture = isIncluded;
    if (!isIncluded) this.directoryOptions.hideDefaultPhoto = false;
  }

  /** What the service is asked for. Options that only change the look of a printed page stay in the browser. */
  request(template?: string): ExportRequest {
    const { groupByFamily } = this;
    const { sortByZipCode, includeEnvelopNumber } = this.mailingLabelOptions;
    const { includeBirthdate, birthdateFormat, familyNameFormat } = this.directoryOptions;
    const requests: Record<ExportType, [BulkOperationType, object]> = {
      [ExportType.Excel]: [BulkOperationType.Export, { groupByFamily }],
      [ExportType.QrCode]: [BulkOperationType.QRCode, { groupByFamily }],
      [ExportType.Letter]: [BulkOperationType.Letter, { template }],
      [ExportType.MailingLabel]: [BulkOperationType.MailingLabels, { groupByFamily, sortByZipCode, includeEnvelopNumber }],
      [ExportType.Directory]: [
        BulkOperationType.DirectoryList,
        {
          groupByFamily,
          isDirectory: true,
          ...(includeBirthdate && { birthdateFormat }),
          ...(groupByFamily && { familyNameFormat }),
        },
      ],
      [ExportType.NameTags]: [BulkOperationType.DirectoryList, { groupByFamily }],
      [ExportType.QrCard]: [BulkOperationType.QrCardList, { groupByFamily }],
    };
    const [OperationType, data] = requests[this.selectedFormat];
    return { OperationType, ExtraInfo: JSON.stringify({ data }) };
  }
}
