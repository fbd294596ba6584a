import { inject, Injectable } from '@angular/core';
import { catchError, debounceTime, defer, distinctUntilChanged, EMPTY, finalize, map, Observable, of, switchMap } from 'rxjs';
import { asList } from '@app/core/data/as-list';
import { BaseApiService } from '@app/core/data/base-api.service';
import { WindowWidth } from '@app/core/window/window-width';
import { MobileActionService } from '@app/shared/mobile-action/mobile-action.service';
import { InputMobileSearchDirective } from '@app/shared/search/input-mobile-search.directive';

/** A person that was found. */
export interface QuickSearchResult {
  Title: string;
  Details: string;
  PhotoPath: string;
  /** The page that opens when the row is chosen. */
  Link: string;
}

export interface QuickSearchAnswer {
  text: string;
  /** None after a failure. */
  people: QuickSearchResult[] | null;
}

/** How long a person must pause before the search begins. */
const PAUSE = 300;

/** Searches people on the server or, on a phone, in the list of the current page. */
@Injectable()
export class QuickSearchService extends BaseApiService {
  private readonly width = inject(WindowWidth);
  private readonly mobileActions = inject(MobileActionService);

  constructor() {
    super('QuickSearchService', 'Core/Search');
  }

  get isCustomSearchInPage(): boolean {
    return this.width.isNarrowFor('search');
  }

  /** The page's own search box, while there is one. */
  get pageSearch(): InputMobileSearchDirective | null {
    return this.mobileActions._inputMobileSearchOptions as InputMobileSearchDirective | null;
  }

  /** A newer text gives up the search for the one before it; one that was typed for another page is dropped. `tellWorking` hears when a request begins and ends. */
  quickSearch(texts: Observable<string>, tellWorking: (isWorking: boolean) => void): Observable<QuickSearchAnswer> {
    return texts.pipe(
      map((text) => ({ text, box: this.pageSearch })),
      debounceTime(PAUSE),
      distinctUntilChanged((one, other) => one.text === other.text && one.box === other.box),
      switchMap(({ text, box }) => {
        if (this.isCustomSearchInPage && box !== this.pageSearch) return EMPTY;
        const search = this.isCustomSearchInPage ? this.doQuickSearchInMobile(text) : this.doQuickSearch(text, tellWorking);
        return search.pipe(map((people) => ({ text, people })));
      }),
    );
  }

  /** Null after a failure: the box goes on answering, and lists nobody. */
  doQuickSearch(input: string, tellWorking: (isWorking: boolean) => void): Observable<QuickSearchResult[] | null> {
    if (!input) return of([]);
    return defer(() => {
      tellWorking(true);
      return this.getResultData('QuickSearch', { input }, { displayBlockUI: false });
    }).pipe(
      asList<QuickSearchResult>(),
      catchError(() => of(null)),
      finalize(() => tellWorking(false)),
    );
  }

  doQuickSearchInMobile(text: string): Observable<QuickSearchResult[]> {
    this.fireKeyUp(text);
    return of([]);
  }

  fireKeyUp(text: string): void {
    this.pageSearch?.mobileSearchValueChange.emit(text);
    this.pageSearch?.fireKeyUp();
  }
}
