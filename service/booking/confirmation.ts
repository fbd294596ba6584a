import { fromCents } from '@app/core/utilities/money';
import { churchAddress } from '../admin/site';
import { nameOf } from '../communication/addressees';
import { send } from '../communication/send';
import { moneyText } from '../contributions/money-text';
import { dayOf } from '../events/occurrences';
import { dayInWords } from '../framework/days';
import { Text } from '../framework/text';
import { people } from '../people/records';
import { contactOf, holderOf, leadOf } from './places';
import { OpenBooking } from './scope';
import { words } from './words';

/** Mails the booking's number and link to whoever stands for it. Says whether there was an address. */
export function sendConfirmation(open: OpenBooking, note?: Text): boolean {
  return mailBooker(open, note ? [words.mail, note] : [words.mail], `?bookingId=${open.booking.ScrambledId}`);
}

/** Tells whoever stands for the booking what has arrived. */
export function sendReceipt(open: OpenBooking, cents: number): void {
  const more = { '[SUM]': moneyText(fromCents(cents), open.call.churchService) };
  mailBooker(open, [words.paidMail], `?bookingId=${open.booking.ScrambledId}`, more);
}

/** The mail's link leads to the occurrence's page, with this query. */
export function mailBooker(
  { call, occurrence, booking, places }: OpenBooking,
  paragraphs: Text[],
  query: string,
  more: Record<string, string> = {},
): boolean {
  const lead = leadOf(booking, places);
  // A friend without an address hears of it from the member who booked.
  const addressee = [
    holderOf(call.store, lead),
    call.store.get(people, booking.BookerId),
    holderOf(call.store, contactOf(call.store, booking, places)),
  ].find((one) => one?.Email);
  if (!addressee) return false;
  const page = lead.Guest ? 'events' : 'event';
  const values = () => ({
    '[EVENT]': occurrence.Name,
    '[DAY]': dayInWords(dayOf(occurrence.StartsOn), call.language),
    '[PEOPLE]': places.map((place) => nameOf(call, holderOf(call.store, place))).join(', '),
    '[NUMBER]': String(booking.Id),
    ...more,
  });
  const mail = {
    Subject: call.say(words.mailSubject, { event: occurrence.Name }),
    Body: paragraphs.map((text) => call.say(text)).join(''),
    Link: `${churchAddress(call, call.churchService)}${page}/${occurrence.schedule.ScrambledId}${query}`,
  };
  send(call, { Kind: 'mail', ...mail, IsSystem: true, IsRequested: true, values }, [addressee]);
  return true;
}
