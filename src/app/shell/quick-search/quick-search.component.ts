import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BaseComponent } from '@app/core/base/base-component';

/** The search box of the header: finds a person, or on phones drives the page's own search. */
@Component({
  selector: 'quick-search',
  template: '',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class QuickSearchComponent extends BaseComponent {
  constructor() {
    super('QuickSearchComponent');
  }
}
