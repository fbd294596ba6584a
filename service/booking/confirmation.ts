import { dateFormats } from '../admin/application-settings';
import { nameOf } from '../communication/addressees';
import { send } from '../communication/send';
import { dayOf } from '../events/occurrences';
import { writtenDay } from '../framework/days';
import { holderOf, leadOf } from './places';
import { OpenBooking } from './scope';
import { words } from './words';

/** Mails the booking's number and link to whoever stands for it. Says whether there was an address. */
export function sendConfirmation({ call, occurrence, booking, places }: OpenBooking): boolean {
  const lead = leadOf(booking, places);
  const addressee = holderOf(call.store, lead);
  if (!addressee.Email) return false;
  const page = lead.Guest ? 'events' : `${booking.ChurchServiceId}/event`;
  const values = () => ({
    '[EVENT]': occurrence.Name,
    '[DAY]': writtenDay(dayOf(occurrence.StartsOn), dateFormats[call.churchService.DateFormatMode]),
    '[PEOPLE]': places.map((place) => nameOf(call, holderOf(call.store, place))).join(', '),
    '[NUMBER]': String(booking.Id),
  });
  const mail = {
    Subject: call.say(words.mailSubject, { event: occurrence.Name }),
    Body: call.say(words.mail),
    Link: `${call.origin}/${page}/${occurrence.schedule.ScrambledId}?bookingId=${booking.ScrambledId}`,
  };
  send(call, { Kind: 'mail', ...mail, IsSystem: true, IsRequested: true, values }, [addressee]);
  return true;
}
