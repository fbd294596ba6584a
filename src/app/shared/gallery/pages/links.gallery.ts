/*
 * Shows person links, a person search with a date range, a link with its QR code, and printing of
 * a card. The search runs on a small local list, and the chosen person and days are bound both
 * ways and printed below the inputs. The print button passes on the card's HTML as it is at the
 * moment of the click.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { of } from 'rxjs';
import { DateRangeComponent } from '../../date-range/date-range.component';
import { PersonBoxComponent, PersonSearch } from '../../person-box/person-box.component';
import { PersonLinkComponent } from '../../person-link/person-link.component';
import { PrintPdfService } from '../../print/print-pdf.service';
import { QrCodeModule } from '../../qr-code/qr-code.module';
import { QrCodeData, selfCheckInCode } from '../../qr-code/qr-code-data';

/**
 * Keys count from 1, so the memberId of 2 set below matches the second name.
 */
const people = ['Mariam Girgis', 'Daniel Okafor', 'مينا عادل'].map((Value, index) => ({ Key: index + 1, Value }));

@Component({
  imports: [DateRangeComponent, PersonBoxComponent, PersonLinkComponent, QrCodeModule],
  template: `
    <section class="mb-5">
      <h2>A person's name</h2>
      <div><pn-person-link [memberId]="1" name="Mariam Girgis" />, <pn-person-link name="A guest" /></div>
      <pn-person-link [memberId]="2" [name]="'Wolfeschlegelstein'.repeat(9)" />
    </section>
    <section class="mb-5">
      <h2>A person and two days</h2>
      <pn-person-box class="mb-3" [search]="search" [(memberId)]="memberId" />
      <pn-date-range [(from)]="from" [(to)]="to" />
      <pre>{{ memberId ?? 'nobody' }} from {{ from }} to {{ to }}</pre>
    </section>
    <section class="mb-5">
      <h2>A link to pass on</h2>
      <div class="d-flex align-items-center gap-2 mb-3">
        <input #link class="pn-input" aria-label="Link" readonly value="https://grace.example/forms/a1B2" />
        <pn-copy-qr fileName="Retreat form" [link]="link" />
      </div>
      <div class="pn-card"><pn-qr-code-content [data]="checkIn" /></div>
    </section>
    <section>
      <h2>Print</h2>
      <div #card class="block-form mb-3">
        <div #thumb size="65" [QRCode]="{ value: 1042 }" [Thumb]="thumb"></div>
        Mariam Girgis
      </div>
      <button type="button" class="btn btn-outline-primary" (click)="printer.print('Cards </title> & tags', card.outerHTML)">
        Print the card
      </button>
    </section>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LinksGallery {
  memberId?: number | null = 2;
  from?: string | null = '2024-03-01';
  to?: string | null = '2024-03-10';
  readonly printer = inject(PrintPdfService);
  /**
   * Ignores case and matches anywhere in the name: "OKA" finds only the second person, and an
   * empty text finds all three. of() emits at once and completes, so the list arrives without a
   * delay, unlike the answer of a server.
   */
  readonly search: PersonSearch = (text) => of(people.filter(({ Value }) => Value.toLowerCase().includes(text.toLowerCase())));
  /**
   * The date is plain text for display, whereas from and to above are year-month-day strings.
   */
  readonly checkIn: QrCodeData = {
    value: selfCheckInCode('A1b2'),
    desc: 'Sunday',
    date: '15/08/2022',
    lblKey: 'qrCodeScanDialog.checkInCodeFor',
    noteKey: 'qrCodeScanDialog.sharing',
    nestedQRTitleKey: 'qrCodeScanDialog.eventQRCode',
    hasDownloadArrowIcon: true,
  };
}
