/*
 * Offers a few filters and reports the chosen one by its key. Clicks, the drop-down and the
 * parent's binding all go through the selectedFilter setter, which stores the key and emits when
 * it differs from the one shown.
 */
import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import type { KeyValue } from '@app/core/data/key-value';
import { SelectComponent } from '@app/shared/controls/select.component';

/** One filter out of a few: a row of buttons, and on phones a drop-down. */
@Component({
  selector: 'pn-tabs-filter',
  imports: [FormsModule, SelectComponent, TranslatePipe],
  template: `<div
      class="d-none d-md-flex flex-wrap justify-content-center gap-1"
      role="group"
      [attr.aria-label]="'common.filter' | translate"
    >
      @for (filter of filterData; track filter.Key) {
        <button
          type="button"
          class="btn"
          [class.btn-primary]="filter.Key === shown"
          [attr.aria-pressed]="filter.Key === shown"
          (click)="selectedFilter = filter.Key"
        >
          {{ filter.Value }}
        </button>
      }
    </div>
    <div class="d-md-none">
      <pn-select
        [label]="'common.filter' | translate"
        [list]="filterData"
        [ngModel]="shown"
        (selectionChange)="selectedFilter = $event"
      />
    </div>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class TabsFilterComponent {
  @Input({ required: true }) filterData: KeyValue<number, string>[] = [];
  @Output() readonly filterChange = new EventEmitter<number>();

  /**
   * Undefined until a key is set; shown then falls back to the first filter.
   */
  private chosen?: number;

  @Input() set selectedFilter(key: number) {
    // Must be worked out before chosen is overwritten. With key 1 shown, setting 2 emits 2; the
    // parent then binds 2 back, which equals the shown key, so nothing is emitted again and no
    // loop arises.
    const isChange = this.shown !== undefined && key !== this.shown;
    this.chosen = key;
    if (isChange) this.filterChange.emit(key);
  }

  protected get shown(): number | undefined {
    return this.chosen ?? this.filterData[0]?.Key;
  }
}
