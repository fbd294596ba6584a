import { ChangeDetectionStrategy, Component, inject, Injector, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { leadTo } from '@app/core/heard/kept-focus';
import { nextRender } from '@app/core/utilities/next-render';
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
      (click)="toggle()"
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
  private readonly injector = inject(Injector);

  protected async toggle(): Promise<void> {
    const opens = !this.isOpen();
    this.toggled.emit();
    if (!opens) return;
    await nextRender(this.injector);
    leadTo(document.querySelector('.search-panel, .search.open'));
  }
}
