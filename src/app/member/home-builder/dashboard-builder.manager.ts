import { EMPTY, finalize, map, Observable, of, switchMap, tap } from 'rxjs';
import { isSame, withOwnChanges } from '@app/core/base/own-changes';
import { isAccepted, JsonActionResult } from '@app/core/data/json-action-result';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import {
  BuilderControl,
  CardControl,
  DashboardBuilderService,
  editedCardsOf,
  mapControlToPageCard,
  PageCardDto,
  PageCardVm,
} from '@app/pages';
import type { BuilderComponent } from '@app/pages/screens';
import type { ScreenRequests } from '@app/shared/requests/screen-requests';

export interface DashboardBuilderView {
  readonly builder?: BuilderComponent<PageCardDto>;
  refreshPreview(): void;
}

const NOT_COMPARED = ['Id', 'Order', 'PhotoFile', 'AttachmentUrl', 'AttachmentId', 'Value'];
const TOGETHER = [
  ['PhotoFile', 'AttachmentUrl', 'AttachmentId'],
  ['VideoId', 'VideoType'],
];

interface ListChange {
  /** None for a move, which is only a new order. */
  change?: () => Observable<JsonActionResult>;
  /** Needs no server: the connection may be what failed. */
  undo(list: BuilderControl[]): void;
}

/**
 * Sends every change of the start pages at once, one after the other: a card that is saved again, moved or deleted
 * needs the id that its first save brings. What the server refuses, or never hears of, is undone on the screen.
 */
export class DashboardBuilderManager {
  readonly model = { cards: [] as PageCardVm[], loading: true, allowedAccessBuilder: false };
  private lastChange = Promise.resolve();
  /** What each card was last sent with. */
  private readonly unanswered = new WeakMap<BuilderControl, string>();

  constructor(
    private readonly view: DashboardBuilderView,
    private readonly service: DashboardBuilderService,
    readonly requests: ScreenRequests,
  ) {}

  load(): void {
    this.requests.load(this.service.getAccountCards(), (page) => {
      if (!page) return;
      const allowedAccessBuilder = !page.IsDioceseAccount || !!page.IsSubAccountView;
      Object.assign(this.model, { cards: page.Cards, loading: false, allowedAccessBuilder });
    });
  }

  /** What was typed stays on a card that the server didn't take; the card says so until it is saved again. */
  onSaveControl(control: BuilderControl): void {
    this.changeList(control, { change: this.saveOf(control), undo: () => (control.isUnsaved = true) });
  }

  onDuplicateControl(copy: BuilderControl): void {
    this.changeList(copy, { change: this.saveOf(copy), undo: (list) => takeOut(list, copy) });
  }

  onDeleteControl(control: BuilderControl): void {
    this.changeList(control, {
      change: () => (control.id ? this.service.deleteAccountCard(control.id) : EMPTY),
      undo: (list) => list.splice(control.order ?? 0, 0, control),
    });
  }

  reorderControls(control: BuilderControl, previousIndex: number): void {
    this.changeList(control, { undo: (list) => list.splice(previousIndex, 0, ...takeOut(list, control)) });
  }

  clearCards(): void {
    this.inTurn(async () => {
      if (!(await this.send(this.service.clearAccountCards()))) return this.load();
      this.view.builder?.closeTemporarySections();
      this.model.cards = [];
      this.view.refreshPreview();
    });
  }

  /** The card as it is now, under the id that it has when its turn comes. */
  private saveOf(saved: BuilderControl): () => Observable<JsonActionResult> {
    const control = saved as CardControl;
    const card = mapControlToPageCard(control);
    this.unanswered.set(control, contentOf(control));
    control.isUnsaved = false;
    const keepId = (answer: JsonActionResult<number>) => {
      if (!isAccepted(answer)) return;
      control.id = control.value.id = answer.ResultData;
      control.opened = card;
      control.isUnsaved = false;
      this.view.builder?.afterSaveControl.next(control.id);
    };
    return () =>
      this.withNewest(control, card).pipe(
        switchMap((merged) => this.service.manageAccountCard({ ...merged, Id: control.id ?? 0 })),
        tap(keepId),
      );
  }

  /** What others have changed meanwhile stays, and is shown after the save. */
  private withNewest(control: CardControl, card: PageCardDto): Observable<PageCardDto> {
    const { id, opened } = control;
    if (!id) return of(card);
    const list = this.view.builder!.controlsBeside(control);
    return this.service.getAccountCards(card.ParentPageCardId ?? 0, WITHOUT_OVERLAY).pipe(
      map((page) => {
        const stored = editedCardsOf(page?.Cards ?? []).find((one) => one.id === id)?.opened;
        // Its place is changed by moving it, never by a save.
        const before = { ...opened!, Order: card.Order };
        const merged = stored ? withOwnChanges(before, card, stored, ['Key'], TOGETHER) : card;
        if (!isSame(merged, card)) this.inTurn(() => this.loadAgain(list, card.ParentPageCardId));
        return merged;
      }),
    );
  }

  /** A card that comes, goes or moves has moved the others, so the order of its list follows. */
  private changeList(control: BuilderControl, { change, undo }: ListChange): void {
    const list = this.view.builder!.controlsBeside(control);
    const PageCardId = control.ParentPageCardId;
    const isInPlace = !!control.id && list.includes(control);
    const order = () => {
      const OrderedCards = list.filter(({ id }) => id).map(({ id }, Order) => ({ CardId: id!, Order }));
      return this.service.orderCards({ PageCardId, OrderedCards });
    };
    this.inTurn(async () => {
      const isDone = await this.send((change ?? order)());
      if (!isDone) undo(list);
      if (!isDone || (change && !isInPlace && !(await this.send(order())))) this.inTurn(() => this.loadAgain(list, PageCardId));
      if (!PageCardId) this.view.refreshPreview();
    });
  }

  /**
   * A change whose answer was lost may have been made after all: a new card is then there already. Cards that somebody is
   * working on are left alone.
   */
  private loadAgain(list: BuilderControl[], pageCardId?: number | null): Promise<void> {
    return new Promise((resolve) => {
      this.requests.load(this.service.getAccountCards(pageCardId ?? 0).pipe(finalize(resolve)), (page) => {
        if (!page) return;
        const isInWork = (card: BuilderControl) => card.editMode || card.isUnsaved;
        const stored = editedCardsOf(page.Cards ?? []);
        for (const news of stored.filter(({ id }) => !list.some((card) => card.id === id))) {
          const sent = list.find((card) => !card.id && this.unanswered.get(card) === contentOf(news)) as CardControl | undefined;
          if (!sent) continue;
          sent.id = sent.value.id = news.id;
          sent.opened = news.opened;
          sent.isUnsaved = contentOf(sent) !== contentOf(news);
        }
        const cards = stored.map((one) => list.find((card) => card.id === one.id && isInWork(card)) ?? one);
        list.forEach((card, index) => card.id || cards.splice(index, 0, card));
        list.splice(0, list.length, ...cards);
      });
    });
  }

  private inTurn(work: () => Promise<void>): void {
    if (this.model.allowedAccessBuilder) this.lastChange = this.lastChange.then(work, work);
  }

  /** False when the request was refused or lost. */
  private send(request: Observable<JsonActionResult>): Promise<boolean> {
    return new Promise((resolve) => {
      const options = { alongside: true, notSaved: () => resolve(false) };
      this.requests.save(request.pipe(finalize(() => resolve(true))), undefined, options);
    });
  }
}

function takeOut(list: BuilderControl[], card: BuilderControl): BuilderControl[] {
  return list.includes(card) ? list.splice(list.indexOf(card), 1) : [];
}

/** Without its place, and without its picture, which is stored under another address than it was sent. */
function contentOf(card: CardControl): string {
  return JSON.stringify(mapControlToPageCard(card), (name, value) =>
    NOT_COMPARED.includes(name) ? undefined : value || undefined,
  );
}
