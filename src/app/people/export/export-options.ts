import { BirthdateFormat, FamilyNameFormat } from '@app/core/enums/enums';
import type { BulkFields } from '@app/shared/list-page/bulk-operation.service';

/** The people of a list request. */
export interface PeopleExportData {
  /** The list's path; the filter is posted to it for every format. */
  url: string;
  filter: BulkFields;
  /** Runs once a download has started or a print is prepared. */
  callBackAfterCreate: () => void;
  formId?: undefined;
}

/** For the submissions of a form the dialog sends nothing: it closes with an `ExportRequest` for its opener to send. */
export type ExportDialogData = PeopleExportData | { formId: number };

export type ExportRequest = Pick<BulkFields, 'OperationType' | 'ExtraInfo'>;

/** In pixels. */
export enum FontSize {
  Ten = 10,
  Eleven = 11,
  Twelve = 12,
  Thirteen = 13,
  Fourteen = 14,
  Fifteen = 15,
  Sixteen = 16,
}

export class MailingLabelOptions {
  sortByZipCode = false;
  fontSize = FontSize.Twelve;
  includeEnvelopNumber = false;
}

export class DirectoryOptions {
  includePicture = true;
  hideMobilePhone = false;
  hideEmail = false;
  hideAddress = false;
  includeAnniversary = false;
  includeBirthdate = false;
  birthdateFormat = BirthdateFormat.FullDate;
  familyNameFormat = FamilyNameFormat.PrimaryFirstSpouseFirstLast;
  /** Leaves the place empty for people without a photo. */
  hideDefaultPhoto = false;
  landscapeMode = false;
}

export class QrCardOptions {
  title = '';
  wzTitle = true;
  color = '#ffffff';
  wzBackgroundColor = false;
  /** The path of the uploaded background. */
  image: string | null = null;
  wzBackgroundImage = false;
  includePicture = true;
  includeServiceLogo = true;
  includeServiceName = true;
}
