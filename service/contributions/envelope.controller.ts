import { typedTest } from '@app/core/utilities/spelling.utility';
import type { EnvelopeDto, EnvelopeRow } from '@app/giving/contributions/records/bookkeeping';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { ListRequest, page, unpaged } from '../framework/lists';
import { Controller, download, either, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { fullName } from '../people/names';
import { people } from '../people/records';
import { cleanName, cleanText } from '../people/search';
import { HEADINGS } from './headings';
import { isVisible } from './ledger';
import { envelopes, LARGEST_ENVELOPE } from './records';
import { mayKeepEnvelopes, mayWrite } from './rights';

const texts = {
  saved: { en: 'The envelope was saved.', ar: 'تم حفظ الظرف.' },
  deleted: { en: 'The envelope was deleted.', ar: 'تم حذف الظرف.' },
  taken: { en: 'This envelope number is already in use.', ar: 'رقم الظرف هذا مستخدم بالفعل.' },
  notFound: { en: 'This envelope was not found.', ar: 'لم يتم العثور على هذا الظرف.' },
} satisfies Record<string, Text>;

export const envelopeKeeping: Controller = {
  ListEnvelopes: post(mayKeepEnvelopes, (call) => {
    const request = call.read(is.listRequest);
    return page(rowsFor(call, request), request);
  }),

  ExportEnvelopes: download(mayKeepEnvelopes, (call) => {
    const request = call.read(is.listRequest);
    const rows = unpaged(rowsFor(call, request), request).Data.map((row) => [row.EnvelopeNumber, row.MemberFullName]);
    return spreadsheet(call, HEADINGS.envelopes, [[call.say(HEADINGS.envelope), call.say(HEADINGS.name)], ...rows]);
  }),

  IsEnvelopeNumberExist: get(either(mayWrite, mayKeepEnvelopes), (call) => isTaken(call, call.number('envelopeNumber'))),

  SaveEnvelope: post(mayKeepEnvelopes, (call) => {
    const { MemberId, EnvelopeNumber } = call.read(
      is.record({ MemberId: is.id, EnvelopeNumber: is.integer(1, LARGEST_ENVELOPE) } satisfies is.FieldsOf<EnvelopeDto>),
    );
    if (isTaken(call, EnvelopeNumber)) throw new Refusal(texts.taken);
    call.store.add(envelopes, { ChurchServiceId: call.churchService.Id, MemberId: call.person(MemberId).Id, EnvelopeNumber });
    return new Success(true, { message: texts.saved });
  }),

  DeleteEnvelope: post(mayKeepEnvelopes, (call) => {
    const envelope = call.record(envelopes, call.id, texts.notFound);
    if (!isVisible(call, envelope)) throw new Refusal(texts.notFound);
    call.store.remove(envelopes, envelope.Id);
    return new Success(true, { message: texts.deleted });
  }),
};

function isTaken(call: Call, number: number): boolean {
  return call.records(envelopes).some((envelope) => envelope.EnvelopeNumber === number);
}

/** The number of somebody who was deleted stays in the list, where it can be set free. */
function rowsFor(call: Call, { SearchText }: ListRequest): EnvelopeRow[] {
  const text = cleanText(SearchText);
  const isNamed = typedTest(text);
  return call.records(envelopes).flatMap(({ Id, MemberId, EnvelopeNumber }) => {
    const person = call.store.get(people, MemberId);
    if (!person || !isVisible(call, { MemberId })) return [];
    if (!String(EnvelopeNumber).includes(text) && !isNamed(cleanName(person, call.churchService))) return [];
    return { Id, Model: { MemberId, EnvelopeNumber }, EnvelopeNumber, MemberFullName: fullName(person.Name, call.churchService) };
  });
}
