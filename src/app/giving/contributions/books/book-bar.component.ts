import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FabBtnDirective } from '@app/shared/floating-action/fab-btn.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SearchComponent } from '@app/shared/search/search.component';

/** The search box and the add button above a list. */
@Component({
  selector: 'pn-book-bar',
  imports: [FabBtnDirective, IconComponent, SearchComponent, TranslatePipe],
  template: `<pn-search [placeholder]="searchKey | translate" (filterText)="find.emit($event)" />
    @if (addKey) {
      <button type="button" class="btn btn-primary" fab-button fabBtn (click)="add.emit()">
        <pn-icon icon="plus-circle" />{{ addKey | translate }}
      </button>
    }`,
  host: { class: 'pn-list-bar' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BookBarComponent {
  @Input() searchKey = 'common.searchPlaceHolder';
  /** Empty for who may not add. */
  @Input() addKey = '';
  @Output() readonly find = new EventEmitter<string>();
  @Output() readonly add = new EventEmitter<void>();
}
