import { booleanAttribute, ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Paths } from '@app/core/constants/fields';
import { Dates } from '@app/core/constants/formats';
import { BirthdateFormat } from '@app/core/enums/enums';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { Globals } from '@app/core/state/globals';
import { SrcDirective } from '@app/shared/images/src.directive';
import { PnDatePipe } from '@app/shared/pipes';
import type { DirectoryOptions } from '../export-options';
import type { MemberPrintDto } from '../member-print-dto';
import { BLOCK_STYLES } from './block-styles';
import { PrintLayout } from './print-layout';

/**
 * The least heights are a tenth, a quarter and a seventh of the page between its margins, with the space below.
 * Printers leave a sheet's last 5 mm blank.
 */
const ENTRY_STYLES = `
  .heading { margin: 20px 0 100px; font: bold 25px Arial, sans-serif; text-align: center; }
  .block-form { min-height: 27.6mm; padding-bottom: 15px; padding-inline-end: 5mm; }
  .with-img { min-height: 69mm; }
  .landscape {
    display: inline-flex;
    align-items: center;
    width: 50%;
    min-height: 50px;
    padding-inline-start: calc((25% - 150px) / 2);
  }
  .landscape.with-img { min-height: 27mm; }
  .landscape .img, .landscape .hide-avatar { flex: none; width: 80px; height: 80px; margin-bottom: 0; }
  .landscape .text-form { flex: 1; padding-inline-start: 40px; }
`;

const PREVIEW_STYLES = `
  .preview { display: flex; justify-content: center; }
  .preview .block-form { width: auto; min-height: 0; padding: 0; }
  .preview .landscape { width: 80%; }
`;

/** The printed directory, and as `preview` its entries on the screen. */
@Component({
  selector: 'pn-directory-preview',
  imports: [PnDatePipe, SrcDirective, TranslatePipe],
  templateUrl: './directory-preview.component.html',
  styles: [BLOCK_STYLES, ENTRY_STYLES, PREVIEW_STYLES],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DirectoryPreviewComponent extends PrintLayout {
  @Input({ transform: booleanAttribute }) preview = false;
  @Input() members: MemberPrintDto[] = [];
  @Input({ required: true }) directoryOptions!: DirectoryOptions;

  protected readonly titleKey = 'exportDialog.formatTypes.directory';
  protected readonly currentChurchServiceName = inject(Globals).currentUserSettingsVm?.CurrentChurchServiceName;
  private readonly dates = inject(DateFormatService);

  get styles(): string {
    const orientation = this.directoryOptions.landscapeMode ? 'landscape' : 'portrait';
    return `${BLOCK_STYLES}${ENTRY_STYLES} @page { size: A4 ${orientation}; margin: 1cm 0; }`;
  }

  protected isPhotoHidden({ PhotoPath }: MemberPrintDto): boolean {
    return this.directoryOptions.hideDefaultPhoto && (!PhotoPath || PhotoPath.endsWith(Paths.DefaultPhoto));
  }

  /** A birth date or an age in brackets behind its person stays on one line. */
  protected unbroken(name: string): string {
    return name.replace(/\([^()]*\)/g, (date) => date.replaceAll(' ', '\u00a0'));
  }

  /** Only for the preview: in print the service has written the birth date into the name. */
  protected birthdatePreview(day: string): string {
    const { dates } = this;
    switch (this.directoryOptions.birthdateFormat) {
      case BirthdateFormat.FullDate:
        return dates.getDateFormat(day);
      case BirthdateFormat.Age:
        return this.translate.instant('member.age', { count: dates.diffDates(new Date(), day, 'years') });
      case BirthdateFormat.MonthAndDay:
        return dates.getFormat(day, Dates.dateDayMonthFormat, true);
    }
  }
}
