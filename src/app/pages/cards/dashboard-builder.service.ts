import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService, type RequestOptions } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import { tellRefusal } from '@app/shared/requests/tell-refusal';
import { CardType } from './card-enums';
import type { BuilderAccountLinksVm, CardChoice, OrderCardsDto, PageCardDto, PageContentVm } from './card-records';

/** The cards of a church's start pages and content pages. The page card 0 stands for the start pages. */
@Injectable({ providedIn: 'root' })
export class DashboardBuilderService extends BaseApiService {
  constructor() {
    super('DashboardBuilderService', 'Core/DashboardBuilder');
  }

  getAccountCards(pageCardId = 0, options?: RequestOptions): Observable<PageContentVm | null> {
    return this.getResultData('GetAccountCards', { pageCardId }, options);
  }

  getGuestCards(pnId: string | undefined, displayBlockUI: boolean, pageCardId = 0): Observable<PageContentVm | null> {
    return this.getResultData('GetGuestCards', { pnId: pnId ?? '', pageCardId }, { displayBlockUI });
  }

  getAllowedEvents(): Observable<CardChoice[] | null> {
    return this.getResultData('GetAllowedEvents', {}, WITHOUT_OVERLAY);
  }

  getAllowedForms(): Observable<CardChoice[] | null> {
    return this.getResultData('GetAllowedForms', {}, WITHOUT_OVERLAY);
  }

  getAllowedPosts(): Observable<CardChoice[] | null> {
    return this.getResultData('GetAllowedPosts', {}, WITHOUT_OVERLAY);
  }

  getBuilderAccountLinks(): Observable<BuilderAccountLinksVm | null> {
    return this.getResultData('GetBuilderAccountLinks', {}, WITHOUT_OVERLAY);
  }

  /** Answers the card's id. A page card's content waits for it, so that save blocks the screen. */
  manageAccountCard(card: PageCardDto): Observable<JsonActionResult<number>> {
    return this.change('ManageAccountCard', card, card.Type === CardType.Page);
  }

  deleteAccountCard(id: number): Observable<JsonActionResult> {
    return this.change('DeleteAccountCard', id);
  }

  clearAccountCards(): Observable<JsonActionResult> {
    return this.change('ClearAccountCards', {});
  }

  orderCards(order: OrderCardsDto): Observable<JsonActionResult> {
    return this.change('OrderAccountCards', order);
  }

  /** Every step in the builder is sent at once, so only a refusal is worth a message. */
  private change<Data>(method: string, body: unknown, displayBlockUI = false): Observable<JsonActionResult<Data>> {
    return this.postResult<Data>(method, body, { displayBlockUI, displayNotification: false }).pipe(tellRefusal());
  }
}
