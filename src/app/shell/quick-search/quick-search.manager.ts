import { Subject, Subscription } from 'rxjs';
import { BaseViewManager } from '@app/core/base/base-manager';
import type { QuickSearchComponent } from './quick-search.component';
import type { QuickSearchService } from './quick-search.service';

/** The first key of some scanners and keyboards; on its own it finds nobody. */
const COMMA = ',';

/** Turns what is typed into the header's box into searches. */
export class QuickSearchManager extends BaseViewManager<QuickSearchComponent> {
  private readonly searchInput = new Subject<string>();
  private listedText = '';
  private opensFirst = false;

  constructor(
    view: QuickSearchComponent,
    private readonly service: QuickSearchService,
  ) {
    super(view);
  }

  /** The list belongs to what stands in the box, not to a text before it. */
  get isListCurrent(): boolean {
    return this.listedText === this.text;
  }

  private get text(): string {
    return this.view.searchText.toLowerCase();
  }

  quickSearch(): void {
    const { text } = this;
    this.opensFirst = false;
    if (text !== COMMA) this.searchInput.next(text);
  }

  /** Enter came before the answer, and means its first person. */
  openFirstWhenFound(): void {
    this.opensFirst = true;
  }

  subscribeOnQuickSearch(): Subscription {
    const { model } = this.view;
    return this.service
      .quickSearch(this.searchInput, (isWorking) => (model.showLoadingIcon = isWorking))
      .subscribe(({ text, people }) => {
        this.listedText = text;
        model.autocompleteList = people ?? [];
        model.isQuickSearhListloaded = !!people && !!this.view.searchText;
        if (this.opensFirst && this.isListCurrent && people?.length) this.view.choose(people[0]);
      });
  }
}
