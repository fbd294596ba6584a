import { BaseComponent } from './base-component';

/** The base of pages that set the tab's title or ask for content that the server drew. */
export class BasePageComponent extends BaseComponent {
  /**
   * The service draws no pages any more, so an address without a page of its own has no content:
   * the callback decides what is shown instead.
   */
  loadViewContent(_url = '', _data: unknown = null, callback: (() => void) | null = null): void {
    callback?.();
  }

  updatePageTitle(title: string, document: Document): void {
    document.title = title || 'Verezezo';
  }
}
