import { EMPTY, finalize, Observable, tap } from 'rxjs';
import { isAccepted, JsonActionResult } from '@app/core/data/json-action-result';
import {
  BuilderControl,
  CardControl,
  cardControlsOf,
  DashboardBuilderService,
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

/**
 * Sends every change of the start pages at once, one after the other: a card that is saved again, moved or deleted
 * needs the id that its first save brings. What the server refuses is undone by loading that page's cards again.
 */
export class DashboardBuilderManager {
  readonly model = { cards: [] as PageCardVm[], loading: true, allowedAccessBuilder: false };
  private lastChange = Promise.resolve();

  constructor(
    private readonly view: DashboardBuilderView,
    private readonly service: DashboardBuilderService,
    private readonly requests: ScreenRequests,
  ) {}

  load(pageCardId?: number | null): void {
    this.requests.load(this.service.getAccountCards(pageCardId ?? 0), (page) => {
      if (!page) return;
      if (pageCardId) return this.view.builder?.resetTemporarySection(pageCardId, cardControlsOf(page.Cards));
      const allowedAccessBuilder = !page.IsDioceseAccount || !!page.IsSubAccountView;
      Object.assign(this.model, { cards: page.Cards, loading: false, allowedAccessBuilder });
    });
  }

  onSaveControl(saved: BuilderControl): void {
    const control = saved as CardControl;
    const card = mapControlToPageCard(control);
    control.isUnsaved = false;
    const keepId = (answer: JsonActionResult<number>) => {
      if (!isAccepted(answer)) return;
      control.id = control.value.id = answer.ResultData;
      this.view.builder?.afterSaveControl.next(control.id);
    };
    this.changeList(control, () => this.service.manageAccountCard({ ...card, Id: control.id ?? 0 }).pipe(tap(keepId)));
  }

  onDeleteControl(control: BuilderControl): void {
    this.changeList(control, () => (control.id ? this.service.deleteAccountCard(control.id) : EMPTY));
  }

  reorderControls(control: BuilderControl): void {
    this.changeList(control);
  }

  clearCards(): void {
    this.inTurn(async () => {
      if (!(await this.send(this.service.clearAccountCards()))) return this.load();
      this.view.builder?.closeTemporarySections();
      this.model.cards = [];
      this.view.refreshPreview();
    });
  }

  /** Whatever happened to one card has moved the others, so the order of its list follows every change. */
  private changeList(control: BuilderControl, change?: () => Observable<JsonActionResult>): void {
    const list = this.view.builder!.controlsBeside(control);
    const PageCardId = control.ParentPageCardId;
    const order = () => {
      const OrderedCards = list.filter(({ id }) => id).map(({ id }, Order) => ({ CardId: id!, Order }));
      return this.service.orderCards({ PageCardId, OrderedCards });
    };
    this.inTurn(async () => {
      if (change && !(await this.send(change()))) return this.load(PageCardId);
      if (!(await this.send(order()))) this.load(PageCardId);
      if (!PageCardId) this.view.refreshPreview();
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
