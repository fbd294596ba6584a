import { ServiceType } from '@app/core/enums/enums';
import { CardAudience, CardType } from '@app/pages/cards/card-enums';
import type { MemberDashboardCardsVm, OrderCardsDto, PageContentVm } from '@app/pages/cards/card-records';
import { accountOf } from '../admin/hierarchy';
import { churchAddress } from '../admin/site';
import type { Call } from '../framework/call';
import { administrator, anyone, Controller, get, post, postWithPictures, Right } from '../framework/method';
import * as is from '../framework/schema';
import { cardSources } from './card-sources';
import { accountLinks, cardsOn, findPage, isForVisitors, pageContent } from './page-content';
import { pageCards } from './records';
import { renumber, saveCard } from './save-card';

const sentOrder = is.record({
  PageCardId: is.id,
  OrderedCards: is.list(is.record({ CardId: is.id, Order: is.integer() })),
} satisfies is.FieldsOf<OrderCardsDto>);

/** A diocese has no start pages of its own: its churches have. */
const pageBuilder: Right = (call) => administrator(call) && call.churchService.ServiceType !== ServiceType.Diocese;

const choicesOf = (type: CardType) => get(administrator, (call) => cardSources[type]?.choices(call) ?? []);

export const dashboardBuilderController: Controller = {
  GetAccountCards: get(administrator, (call): PageContentVm => ({
    ...pageContent(call, call.number('pageCardId')),
    IsDioceseAccount: accountOf(call.store, call.churchService).ServiceType === ServiceType.Diocese,
    IsSubAccountView: call.churchService.ParentId !== null,
  })),

  GetGuestCards: get(anyone, (call): PageContentVm => {
    // The site that all churches share has no cards.
    const isOfChurch = call.namedChurch ?? call.site.church ?? call.access;
    return isOfChurch
      ? withGiving(call, call, pageContent(call, call.number('pageCardId'), CardAudience.Guest))
      : { Title: '', AttachmentUrl: '', Cards: [] };
  }),

  GetAllowedEvents: choicesOf(CardType.Event),
  GetAllowedForms: choicesOf(CardType.Form),
  GetAllowedPosts: choicesOf(CardType.Blog),
  GetBuilderAccountLinks: get(administrator, accountLinks),

  ManageAccountCard: postWithPictures(pageBuilder, saveCard),
  DeleteAccountCard: post(pageBuilder, (call) => removeWithContent(call, call.record(pageCards).Id)),
  ClearAccountCards: post(pageBuilder, (call) => cardsOn(call, null).forEach(({ Id }) => removeWithContent(call, Id))),

  /** A card that the sender doesn't know of, added by somebody else meanwhile, goes behind the others. */
  OrderAccountCards: post(pageBuilder, (call) => {
    const { PageCardId, OrderedCards } = call.read(sentOrder);
    const places = new Map(OrderedCards.map(({ CardId, Order }) => [CardId, Order]));
    const placeOf = (id: number) => places.get(id) ?? Number.MAX_SAFE_INTEGER;
    const cards = cardsOn(call, PageCardId ? findPage(call, PageCardId).Id : null);
    renumber(
      call,
      cards.sort((a, b) => placeOf(a.Id) - placeOf(b.Id)),
    );
  }),
};

/** Also of another church: its page may be for everybody. */
const anyUser: Right = ({ identity }) => !!identity.user;

export const memberCardsController: Controller = {
  MemberAccessDashboardCards: get(anyUser, (call): MemberDashboardCardsVm => {
    const id = call.number('pageCardId');
    const page = call.store.get(pageCards, id);
    const own = page ? call.inChurchService(page.ChurchServiceId) : call;
    // Members, too, follow the address of a visitors' page.
    const audience = !own.access || isForVisitors(own, id) ? CardAudience.Guest : CardAudience.Member;
    return { DashboardCards: withGiving(call, own, pageContent(own, id, audience)) };
  }),
};

/** Without an address, the program gives to the church in which the reader is, which may be another than the page's own. */
function withGiving(call: Call, own: Call, content: PageContentVm): PageContentVm {
  const isElsewhere = !!call.identity.user && (own !== call || !own.access);
  for (const card of content.Cards ?? [])
    if (isElsewhere && card.Model.Type === CardType.Donate)
      card.DonationUrl ||= `${churchAddress(own, own.churchService)}Giving/${own.churchService.Id}`;
  return content;
}

function removeWithContent(call: Call, id: number): void {
  for (const card of cardsOn(call, id)) removeWithContent(call, card.Id);
  call.store.remove(pageCards, id);
}
