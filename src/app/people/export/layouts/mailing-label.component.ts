import { UpperCasePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { FontSize, type MailingLabelOptions } from '../export-options';
import type { MemberPrintDto } from '../member-print-dto';
import { BLOCK_STYLES } from './block-styles';
import { PrintLayout } from './print-layout';

const LABELS_PER_PAGE = 30;
const ROW_HEIGHT = 'calc((297mm - 2cm - 30px) / 10)';

/**
 * The sheet's ten rows lie between 1 cm and 30 pixels of space above and 1 cm below. The last one ends with its text: Safari
 * may keep the printer's margins, and what is higher than the rest would bring an empty sheet.
 */
const LABEL_STYLES = `
  .mailing-lbl-container {
    display: grid;
    grid-template-columns: repeat(3, minmax(0, 1fr));
    grid-template-rows: repeat(9, ${ROW_HEIGHT});
    column-gap: 1.628%;
    margin-inline: 2.556%;
    padding-top: calc(1cm + 30px);
    break-inside: avoid;
  }
  .mailing-lbl-container + .mailing-lbl-container { break-before: page; }
  .mailing-lbl { width: auto; max-height: ${ROW_HEIGHT}; padding-inline: 4mm; overflow: hidden; }
  .name-wz-envleope { display: flex; justify-content: space-between; gap: 4px; }
  .envelope-number { flex: none; color: grey; }
`;

/** Said in place of an empty sheet. */
export const NO_ADDRESSES = {
  titleKey: 'dialog.alertDialog.alert',
  msgKey: 'dialog.alertDialog.theOperationColudNotComplete',
  msgHintKey: 'dialog.alertDialog.emptyPrintLabelMsg',
  actionKey: 'common.close',
  actionClass: 'btn-outline-primary',
};

/** Postal labels for sheets of three by ten. */
@Component({
  selector: 'pn-mailing-label',
  imports: [UpperCasePipe],
  template: `
    @for (page of pages; track $index) {
      <div class="mailing-lbl-container">
        @for (label of page; track $index) {
          <div class="block-form mailing-lbl">
            <div class="text-form" [style.font-size.px]="fontSize">
              <div [class.name-wz-envleope]="label.EnvelopeNumber">
                <bdi>{{ label.Name | uppercase }}</bdi>
                @if (label.EnvelopeNumber) {
                  <span class="envelope-number">{{ label.EnvelopeNumber }}</span>
                }
              </div>
              @for (line of [label.AddressPart1, label.AddressLine2, label.Apartment, label.AddressPart2]; track $index) {
                <div>
                  <bdi>{{ line | uppercase }}</bdi>
                </div>
              }
            </div>
          </div>
        }
      </div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MailingLabelComponent extends PrintLayout {
  @Input() mailingLabelOptions?: MailingLabelOptions;

  readonly styles = BLOCK_STYLES + LABEL_STYLES;
  protected readonly titleKey = 'exportDialog.formatTypes.mailingLabels';
  protected pages: MemberPrintDto[][] = [];

  @Input() set list(labels: MemberPrintDto[]) {
    const length = Math.ceil(labels.length / LABELS_PER_PAGE);
    this.pages = Array.from({ length }, (_, page) => labels.slice(page * LABELS_PER_PAGE, (page + 1) * LABELS_PER_PAGE));
  }

  protected get fontSize(): FontSize {
    return this.mailingLabelOptions?.fontSize ?? FontSize.Twelve;
  }
}
