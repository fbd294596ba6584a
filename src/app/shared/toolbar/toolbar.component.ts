import { ChangeDetectionStrategy, Component, Input } from '@angular/core';

/** The bar over a table or a chart with the page's actions. It takes no room while it holds none. */
@Component({
  selector: 'pn-toolbar',
  template: `<div
    class="pn-toolbar border-bottom align-items-center justify-content-end"
    [class]="isVisible ? 'd-flex' : 'd-none d-lg-flex'"
  >
    <ng-content />
  </div>`,
  styleUrl: './toolbar.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ToolbarComponent {
  /** On every width, not only on large windows. */
  @Input() isVisible = false;
}
