import { Directive, EventEmitter, Input, OnDestroy, Output } from '@angular/core';
import { Observable, Subscription } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import { CustomBaseControl } from './custom-base-control';

export type Item = Record<string, any>;

/** Asks the screen for items: those whose name holds `text`, or without a text the one whose value the control holds. */
export interface ItemsRequest<Control = ItemsControl> {
  text?: string;
  ctrl: Control;
  /** What isn't a list counts as an empty one. */
  callBack(items: unknown, hasFailed?: boolean): void;
  /** Hands over the request itself: it ends with the next question, and the list says when it failed. */
  answerWith(request: Observable<unknown>): void;
}

/** How long a person must pause in typing before the next question. */
const PAUSE = 300;

class ItemsService extends BaseApiService {
  /** The answer is the plain list. */
  list(address: string, question: object): Observable<unknown> {
    return this.getResult(address, question as Record<string, unknown>, { displayBlockUI: false });
  }
}
const service = new ItemsService('ItemsService', '');

/**
 * The base of the controls whose items come from a list, from a server address, or from the screen, which
 * answers `read`. Only the answer to the newest question counts.
 */
@Directive()
export abstract class ItemsControl<Value = any> extends CustomBaseControl<Value> implements OnDestroy {
  @Input() actionUrl?: string;
  @Output() readonly read = new EventEmitter<ItemsRequest<any>>();
  /** None until the first answer. */
  items: Item[] | null = null;
  abstract value: Value | null;

  /** A question waits for its answer, or for a pause in typing. */
  isLookingUp = false;
  /** The list is empty because nobody could be asked, not because there is nothing. */
  hasFailed = false;

  private newest = 0;
  private request?: Subscription;
  private pause?: ReturnType<typeof setTimeout>;

  ngOnDestroy(): void {
    this.forgetQuestion();
  }

  /** The list that the control was given, if it was. */
  protected abstract get ownItems(): Item[] | null | undefined;

  /** A list that the screen doesn't have yet is an empty one, unless somebody can be asked. */
  protected get isAsking(): boolean {
    return !this.ownItems && (!!this.actionUrl || this.read.observed);
  }

  protected askSoon(text: string): void {
    this.forgetQuestion();
    this.isLookingUp = true;
    this.pause = setTimeout(() => this.ask({ text }), PAUSE);
  }

  protected ask(question: { text?: string; value?: unknown }): void {
    this.forgetQuestion();
    this.isLookingUp = true;
    const turn = this.newest;
    const callBack = (items: unknown, hasFailed = false) => {
      if (turn !== this.newest) return;
      this.isLookingUp = false;
      // A refusal is a record.
      this.hasFailed = hasFailed;
      this.setItems(Array.isArray(items) ? items : []);
    };
    const answerWith = (request: Observable<unknown>) =>
      void (this.request = request.subscribe({ next: (items) => callBack(items), error: () => callBack([], true) }));
    if (this.actionUrl) answerWith(service.list(this.actionUrl, question));
    else this.read.emit({ text: question.text, ctrl: this, callBack, answerWith });
  }

  protected setItems(items: Item[]): void {
    this.items = items;
  }

  protected forgetQuestion(): void {
    this.newest++;
    this.isLookingUp = false;
    clearTimeout(this.pause);
    this.request?.unsubscribe();
  }
}
