import { ChangeDetectionStrategy, ChangeDetectorRef, Component, ElementRef, inject } from '@angular/core';
import type { AttendanceCard } from '@app/events';
import { CheckInCardTagComponent } from '@app/shared/check-in-card-tag/check-in-card-tag.component';
import { PrintPdfService } from '@app/shared/print/print-pdf.service';

/** Written into the printed document, which doesn't get the program's style sheets. */
const TAG_STYLE = `<style>
  @page { size: auto; margin: 8px; }
  * { box-sizing: border-box; }
  body { font-family: sans-serif; }
  .page-break { break-after: page; }
  .tag-container { display: flex; flex-direction: column; align-items: center; gap: 8px; padding: 16px 16px 4px;
    border: 2px solid black; border-radius: 5px; font-size: 18px; text-align: center; }
  .tag-container > :last-child { color: #4f4f4f; font-size: 13px; }
  .head { display: flex; align-items: center; justify-content: space-between; width: 100%; font-size: 16px; text-align: start; }
  .head b { display: block; color: #828282; }
  .unique-card-key { padding: 0.25rem; border: 1px solid black; border-radius: 5px; font-size: 18px; font-weight: bold; }
  .first-name { font-size: 25px; font-weight: bold; }
  .family-name { color: #4f4f4f; }
  .parent .head { flex-direction: column; text-align: center; }
  .parent .unique-card-key { margin-top: 1rem; padding: 1rem; font-size: 25px; }
</style>`;

/** Prints two tags for each child: one for the child, and one with the same code for the parents. */
@Component({
  selector: 'pn-print-child-tags',
  imports: [CheckInCardTagComponent],
  template: `@for (tag of attendanceCards; track tag) {
    @let code = tag.CheckinCode!;
    <div class="page-break">
      <pn-check-in-card-tag
        [memberFirstName]="tag.MemberFirstName"
        [memberFamilyName]="tag.MemberFamilyName"
        [checkInDate]="tag.CheckinDate"
        [uniqueKey]="code"
        [customField]="{ alias: tag.CustomFieldAlias, value: tag.CustomFieldValue }"
      />
    </div>
    <div [class.page-break]="!$last">
      <pn-check-in-card-tag isParentMode [checkInDate]="tag.CheckinDate" [uniqueKey]="code" />
    </div>
  }`,
  host: { hidden: '' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PrintChildTagsComponent {
  protected attendanceCards: AttendanceCard[] = [];
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly view = inject(ChangeDetectorRef);
  private readonly printer = inject(PrintPdfService);

  /** Makes a document of its own for each call, so that a quick second check-in doesn't replace the tags of the first. */
  print(cards: AttendanceCard[]): void {
    this.attendanceCards = cards;
    this.view.detectChanges();
    this.printer.printWzIframe('Child Tags', this.host.innerHTML, TAG_STYLE);
    this.attendanceCards = [];
  }
}
