import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import type { MemberPrintDto } from '../member-print-dto';
import { BLOCK_STYLES } from './block-styles';
import { PrintLayout } from './print-layout';

/** A row is a hair less than a tenth of the 277 mm between the margins, so that rounding can't push the tenth over. */
const TAG_STYLES = `
  @page { margin: 1cm 0; }
  .block-form { height: 27.65mm; overflow: hidden; }
`;

/** Names for sheets of three by ten. */
@Component({
  selector: 'pn-name-tags',
  template: `
    <div class="name-tags-container">
      @for (member of members; track $index) {
        <div class="block-form">
          <div class="text-form">
            <div>
              <bdi>{{ member.Name }}</bdi>
            </div>
          </div>
        </div>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NameTagsComponent extends PrintLayout {
  @Input() members: MemberPrintDto[] = [];

  readonly styles = BLOCK_STYLES + TAG_STYLES;
  protected readonly titleKey = 'exportDialog.formatTypes.nameTags';
}
