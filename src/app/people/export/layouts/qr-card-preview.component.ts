import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { Paths } from '@app/core/constants/fields';
import { FileAddressService } from '@app/shared/images/file-address.service';
import { SrcDirective } from '@app/shared/images/src.directive';
import { qrPicture } from '@app/shared/qr-code/qr-picture';
import type { QrCardOptions } from '../export-options';
import type { MemberPrintDto } from '../member-print-dto';
import { PrintLayout } from './print-layout';

const CODE_SIZE = 65;

/** A card is a fifth of the 287 mm between the page's margins. The white ring lets a scanner find the code on any ground. */
const CARD_STYLES = `
  .block-form {
    position: relative;
    float: right;
    box-sizing: border-box;
    width: 50%;
    height: 57.3mm;
    padding: 15px 20px 0;
    overflow: hidden;
    outline: 1px solid #dfe8ef;
    outline-offset: -1px;
    background-repeat: no-repeat;
    background-size: cover;
    color: #000;
    font: 16px / 1.15 Arial, sans-serif;
  }
  .parts { display: flex; align-items: center; height: 100%; }
  .title { position: absolute; top: 20%; left: 20px; right: 20px; margin: 0 17.5%; color: #1282aa; font-size: 18px; font-weight: bold; text-align: center; }
  .names { flex: 1; min-width: 0; padding: 10px; font-weight: 800; text-align: center; overflow-wrap: anywhere; }
  .service { margin-top: 10px; color: #c4050b; }
  .end { display: flex; flex-direction: column; align-items: center; height: 100%; }
  .img, .logo, .code { box-sizing: content-box; border: 3px solid #dfe8ef; object-fit: cover; }
  .img { width: 80px; height: 80px; }
  .logo { width: 65px; height: 65px; border-radius: 50%; }
  .code { width: ${CODE_SIZE}px; height: ${CODE_SIZE}px; margin-top: auto; padding: 5px; background: #fff; }
  .number { min-width: 72px; margin: 2px 0 8px; text-align: center; }
`;

const PAGE_STYLES = `
  @page { size: A4 portrait; margin: 0.5cm; }
  body { margin: 0; -webkit-print-color-adjust: exact; print-color-adjust: exact; }
  img:is([src$="${Paths.DefaultPhoto}"], [src$="${Paths.ChurchDefaultPhoto}"]) { display: none; }
`;

const PREVIEW_STYLES = `
  .block-form { float: none; width: 400px; height: 228px; margin-inline: auto; outline-color: rgb(0 0 0 / 0.1); border-radius: 5px; }
`;

/** Membership cards, ten to a page, whose code holds the person's id. On the screen it shows them as they will look. */
@Component({
  selector: 'pn-qr-card-preview',
  imports: [SrcDirective],
  template: `
    @let options = qrCardOptions;
    @for (card of cards; track $index) {
      <div
        class="block-form qr-block-form"
        [style.background-color]="options.wzBackgroundColor ? options.color : '#ffffff'"
        [style.background-image]="backgroundImage"
      >
        @if (options.wzTitle) {
          <div class="title" dir="auto">{{ options.title }}</div>
        }
        <div class="parts">
          @if (options.includePicture) {
            <img class="img" alt="" [pnSrc]="card.PhotoPath" />
          }
          <div class="names">
            <div dir="auto">{{ card.Name }}</div>
            @if (options.includeServiceName) {
              <div class="service" dir="auto">{{ card.ServiceName }}</div>
            }
          </div>
          <div class="end">
            @if (options.includeServiceLogo) {
              <img class="logo" alt="" churchPhoto [pnSrc]="card.ServiceLogoPath" />
            }
            <img class="code" alt="" [src]="card.code" />
            <div class="number">{{ card.Id }}</div>
          </div>
        </div>
      </div>
    }
  `,
  styles: [CARD_STYLES, PREVIEW_STYLES],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class QrCardPreviewComponent extends PrintLayout {
  @Input({ required: true }) qrCardOptions!: QrCardOptions;

  readonly styles = PAGE_STYLES + CARD_STYLES;
  protected readonly titleKey = 'exportDialog.formatTypes.qrCard';
  protected override readonly tail = `<script>addEventListener('afterprint', () => close());</script>`;
  protected cards: (MemberPrintDto & { code: string })[] = [];
  private readonly files = inject(FileAddressService);

  @Input() set members(members: MemberPrintDto[]) {
    this.cards = members.map((member) => ({ ...member, code: qrPicture(member.Id, CODE_SIZE) }));
  }

  protected get backgroundImage(): string | null {
    const { wzBackgroundImage, image } = this.qrCardOptions;
    return wzBackgroundImage && image ? `url(${JSON.stringify(this.files.of(image))})` : null;
  }
}
