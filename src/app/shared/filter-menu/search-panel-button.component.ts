import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';

/** Opens and closes the advanced search beside a list. On narrow screens the search moves into the header's filter dialog. */
@Component({
  selector: 'pn-search-panel-button',
  imports: [IconComponent, TranslatePipe],
  template: `
    @let title = 'membersPage.AdvancedSearchLabel' | translate;
    <button
      type="button"
      class="btn {{ isOpen() ? 'btn-primary' : 'btn-outline-primary' }}"
      [attr.aria-expanded]="isOpen()"
      [attr.aria-label]="title"
      [title]="title"
      (click)="toggled.emit()"
    >
      <pn-icon icon="sliders-h" />
    </button>
    <button type="button" class="d-none" action-menu-filter-before (click)="dialogOpens.emit()">{{ title }}</button>
  `,
  host: { class: 'd-none d-lg-block' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SearchPanelButtonComponent {
  readonly isOpen = input.required<boolean>();
  readonly toggled = output();
  /** The filter dialog is about to take over the search. */
  readonly dialogOpens = output();
}
