import { webAddress } from '@app/pages/cards/card-addresses';
import { CardType, CardVisibility, TextAlignment, VideoType } from '@app/pages/cards/card-enums';
import { SOCIAL_LINKS } from '@app/pages/cards/card-value';
import { calendarsOf } from '../events/calendars';
import { Refusal } from '../framework/answer';
import type { Call } from '../framework/call';
import * as is from '../framework/schema';
import type { Text } from '../framework/text';
import { changeChurchInfo } from '../member/church-info';
import { photoPath } from '../shared/photo';
import { cardSources, SOURCE_IDS } from './card-sources';
import { cardsOn, findPage } from './page-content';
import { PageCard, pageCards } from './records';

const NO_ADDRESS: Text = { en: '"{link}" is not a web address.', ar: '"{link}" ليس عنوانًا على الويب.' };
const NO_RECORD: Text = {
  en: 'What this card should show was not found. Please choose again.',
  ar: 'لم يتم العثور على ما تعرضه هذه البطاقة. من فضلك اختر مرة أخرى.',
};
const NO_KIND: Text = { en: 'This kind of card can not be saved.', ar: 'لا يمكن حفظ هذا النوع من البطاقات.' };

const address = is.text(2000);
const plainText = is.text(2000);

const sentCard = is.record({
  Id: is.id,
  Type: is.oneOf(CardType),
  IsHidden: is.flag,
  Order: is.integer(),
  Visibility: is.oneOf(CardVisibility, CardVisibility.None),
  ParentPageCardId: is.id,
  TextAlignment: is.orNull(is.oneOf(TextAlignment)),
});

const sentPicture = is.record({ PhotoFile: is.text(5_000_000), AttachmentUrl: address });
/** A link that isn't sent stays: the editor may be saved before the church's links have reached it. */
const sentLinks = is.record({
  SocialLinkDto: is.partial(Object.fromEntries(Object.values(SOCIAL_LINKS).map((name) => [name, address]))),
});

/** For each kind of card: reads and checks what it has of its own. */
const OWN_PARTS: Partial<Record<CardType, (call: Call) => Partial<PageCard>>> = {
  [CardType.Donate]: () => ({}),
  [CardType.Event]: (call) => call.read(is.record({ EventId: is.id })),
  [CardType.Blog]: (call) => call.read(is.record({ PostId: is.id })),
  [CardType.Form]: (call) => call.read(is.record({ FormId: is.id, Description: plainText })),
  // Pictures stand inside the text.
  [CardType.Description]: (call) => call.read(is.record({ Description: is.text(9_000_000) })),
  [CardType.Video]: (call) => call.read(is.record({ VideoId: address, VideoType: is.oneOf(VideoType), Description: plainText })),
  [CardType.Page]: (call) => ({ ...call.read(is.record({ Title: plainText })), ...pictureOf(call) }),
  [CardType.Link]: (call) => {
    const { LinkUrl, Description } = call.read(is.record({ LinkUrl: address, Description: plainText }));
    return { LinkUrl: checkedAddress(LinkUrl), Description, ...pictureOf(call) };
  },
  [CardType.Audio]: (call) => {
    const { URL, Description } = call.read(is.record({ URL: address, Description: plainText }));
    return { URL: checkedAddress(URL), Description };
  },
  [CardType.UpcomingEvents]: (call) => {
    const { Calendars, ...rest } = call.read(
      is.record({ Title: plainText, Days: is.number, Calendars: is.list(is.record({ Key: is.id })) }),
    );
    const own = calendarsOf(call.store, call.churchService.Id).filter(({ Id }) => Calendars.some(({ Key }) => Key === Id));
    // A list that is left empty would mean all calendars.
    if (Calendars.length && !own.length) throw new Refusal(NO_RECORD);
    return { ...rest, Days: Math.round(rest.Days), Calendars: own.map(({ Id }) => ({ Key: Id, Value: '' })) };
  },
  [CardType.LiveStreaming]: (call) =>
    shareLinks(call, { LiveStreamingLink: call.read(is.record({ LiveStreamUrl: address })).LiveStreamUrl }),
  [CardType.SocialLink]: (call) => shareLinks(call, call.read(sentLinks).SocialLinkDto),
};

/** A stored card keeps its page and its place: `OrderAccountCards` moves it. A new one pushes those behind it down. */
export function saveCard(call: Call): number {
  const { Id, ParentPageCardId, Order, ...common } = call.read(sentCard);
  const stored = Id ? call.record(pageCards, Id) : undefined;
  const readOwnParts = OWN_PARTS[common.Type];
  if (!readOwnParts || (stored && stored.Type !== common.Type)) throw new Refusal(NO_KIND);
  const parts = { ...common, ...readOwnParts(call) };
  checkRecord(call, parts, stored);
  if (stored) {
    call.store.save(pageCards, { ...stored, ...parts });
    if (stored.Visibility === CardVisibility.Guest) openContent(call, stored.Id, common.Visibility);
    return stored.Id;
  }
  const pageId = ParentPageCardId ? findPage(call, ParentPageCardId).Id : null;
  const others = cardsOn(call, pageId);
  const card = call.store.add(pageCards, { ...parts, Order, ParentPageCardId: pageId, ChurchServiceId: call.churchService.Id });
  renumber(call, others.toSpliced(Order, 0, card));
  return card.Id;
}

/** Members would find a guests' page empty once it is theirs, too. What members alone see is never opened by itself. */
function openContent(call: Call, pageId: number, Visibility: CardVisibility): void {
  for (const card of cardsOn(call, pageId).filter((one) => one.Visibility === CardVisibility.Guest)) {
    call.store.save(pageCards, { ...card, Visibility });
    openContent(call, card.Id, Visibility);
  }
}

export function renumber({ store }: Call, cards: Readonly<PageCard>[]): void {
  cards.forEach((card, Order) => card.Order === Order || store.save(pageCards, { ...card, Order }));
}

/** A card may go on naming what it named, such as an event that is over. */
function checkRecord(call: Call, card: Pick<PageCard, 'Type'> & Partial<PageCard>, stored?: Readonly<PageCard>): void {
  const idField = SOURCE_IDS[card.Type];
  if (!idField || card[idField] === stored?.[idField]) return;
  if (!cardSources[card.Type]?.choices(call).some(({ Key }) => Key === card[idField])) throw new Refusal(NO_RECORD);
}

/** A stored picture counts only when one of the church's cards has it, as the original of a copy does. */
function pictureOf(call: Call): Pick<PageCard, 'AttachmentUrl'> {
  const { PhotoFile, AttachmentUrl } = call.read(sentPicture);
  if (PhotoFile) return { AttachmentUrl: photoPath(call, { PhotoFile }, null) };
  return { AttachmentUrl: call.records(pageCards).some((card) => card.AttachmentUrl === AttachmentUrl) ? AttachmentUrl : null };
}

function shareLinks(call: Call, links: Partial<Record<string, string>>): Partial<PageCard> {
  const checked = Object.entries(links).map(([name, link = '']) => [name, checkedAddress(link)]);
  changeChurchInfo(call.store, call.churchService.Id, Object.fromEntries(checked));
  return {};
}

function checkedAddress(link: string): string {
  const checked = link ? webAddress(link)?.href : '';
  if (checked === undefined) throw new Refusal(NO_ADDRESS, { link });
  return checked;
}
