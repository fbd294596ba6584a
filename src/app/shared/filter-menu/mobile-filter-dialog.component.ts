import { ChangeDetectionStrategy, Component, DOCUMENT, ElementRef, inject, ViewChild } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';
import { leadsToUnfinishedField } from '../requests/unfinished-fields';

export interface MobileFilterData {
  /** The filter blocks that move into the dialog while it is open. */
  element: HTMLElement[];
}

/** Holds a page's own filter block on narrow screens. */
@Component({
  selector: 'pn-dialog',
  imports: [IconComponent, MatDialogClose, MatDialogTitle, TranslatePipe],
  templateUrl: './mobile-filter-dialog.component.html',
  styleUrl: './mobile-filter-dialog.component.scss',
  host: { '(click)': 'closeOnceApplied($event)' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MobileFilterDialogComponent {
  applyButton: HTMLElement | null = null;
  extraButtons: HTMLElement[] = [];

  protected readonly dialog = inject<MatDialogRef<MobileFilterDialogComponent>>(MatDialogRef);
  private readonly blocks = inject<MobileFilterData>(MAT_DIALOG_DATA).element;
  private readonly document = inject(DOCUMENT);

  constructor() {
    this.document.querySelectorAll<HTMLElement>('[action-menu-filter-before]').forEach((element) => element.click());
    this.applyButton = this.find('[apply-action-btn]')[0] ?? null;
    this.extraButtons = this.find('[additinal-action-btns]');
  }

  private place!: HTMLElement;
  @ViewChild('content', { static: true }) set content({ nativeElement }: ElementRef<HTMLElement>) {
    this.place = nativeElement;
    nativeElement.append(...this.blocks);
  }

  apply(): void {
    if (leadsToUnfinishedField(this.place)) return;
    this.applyButton?.click();
  }

  /** Enter in one of the page's fields presses its button, too. */
  protected closeOnceApplied({ target }: Event): void {
    if (target === this.applyButton) this.dialog.close();
  }

  private find(selector: string): HTMLElement[] {
    return this.blocks.flatMap((block) => [...block.querySelectorAll<HTMLElement>(selector)]);
  }
}
