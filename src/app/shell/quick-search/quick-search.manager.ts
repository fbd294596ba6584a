import { Subject, Subscription } from 'rxjs';
import { BaseViewManager } from '@app/core/base/base-manager';
import type { QuickSearchComponent } from './quick-search.component';
import type { QuickSearchService } from './quick-search.service';

/** The first key of some scanners and keyboards; on its own it finds nobody. */
const COMMA = ',';

/** Turns what is typed into the header's box into searches. */
export class QuickSearchManager extends BaseViewManager<QuickSearchComponent> {
  private readonly searchInput = new Subject<string>();

  constructor(
    view: QuickSearchComponent,
    private readonly service: QuickSearchService,
  ) {
    super(view, 'QuickSearchManager');
  }

  quickSearch(): void {
    const text = this.view.searchText.toLowerCase();
    if (text !== COMMA) this.searchInput.next(text);
  }

  subscribeOnQuickSearch(): Subscription {
    const { model } = this.view;
    return this.service
      .quickSearch(this.searchInput, (isWorking) => (model.showLoadingIcon = isWorking))
      .subscribe((people) => {
        model.autocompleteList = people;
        model.isQuickSearhListloaded = !!this.view.searchText;
      });
  }
}
