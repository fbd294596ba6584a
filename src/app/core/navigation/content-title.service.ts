import { Injectable, TemplateRef } from '@angular/core';
import { Subject } from 'rxjs';

export interface PageTitle {
  headerText: string;
  /** The page's help code; the header shows a help icon when there is one. */
  internalId: string;
  /** The title comes from the first drawing of the menu. */
  isFirstLoad: boolean;
}

/** Announces the page's title; the header shows it. */
@Injectable({ providedIn: 'root' })
export class ContentTitleService {
  private readonly titles = new Subject<PageTitle>();
  private readonly additionalTitles = new Subject<TemplateRef<unknown> | null>();

  readonly contentTitleChanged$ = this.titles.asObservable();
  readonly addtionalTitleChanged$ = this.additionalTitles.asObservable();

  changeTitle(title: PageTitle): void {
    this.titles.next(title);
  }

  /** A template that the header shows beside the title; null takes it away. */
  changeAddtionalTitle(template: TemplateRef<unknown> | null): void {
    this.additionalTitles.next(template);
  }
}
