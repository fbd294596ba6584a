import type { ImportEnvelopesSummaryDto } from '@app/admin/imports/records/import-records';
import { HEADINGS } from '../contributions/headings';
import { Envelope, envelopes } from '../contributions/records';
import { mayKeepEnvelopes } from '../contributions/rights';
import { Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, download, get } from '../framework/method';
import { postSpreadsheet } from '../framework/read-spreadsheet';
import { spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { envelopeOfCell } from './cells';
import { Directory } from './directory';
import { Fault, Findings, PERSON_HEADINGS, readSheet, Row } from './sheet';
import { UploadShelf } from './uploads';

const COLUMNS = { ...PERSON_HEADINGS, envelope: HEADINGS.envelope };

const texts = {
  noNumber: { en: '"{number}" is not an envelope number.', ar: '"{number}" ليس رقم ظرف.' },
  taken: { en: 'The envelope number {number} is already in use.', ar: 'رقم الظرف {number} مستخدم بالفعل.' },
  twice: { en: 'The envelope number {number} is also in row {row}.', ar: 'رقم الظرف {number} موجود أيضًا في الصف {row}.' },
  imported: { en: 'Envelopes imported: {count}.', ar: 'عدد الأظرف التي تم استيرادها: {count}.' },
} satisfies Record<string, Text>;

type EnvelopeRow = Row<keyof typeof COLUMNS>;
type NewEnvelope = Pick<Envelope, 'MemberId' | 'EnvelopeNumber'>;

const shelf = new UploadShelf<EnvelopeRow[]>('envelopes');

export const envelopeImport: Controller = {
  /** Lists the people who have no number yet. */
  ExportTemplate: download(mayKeepEnvelopes, (call) => {
    const holders = new Set(call.records(envelopes).map(({ MemberId }) => MemberId));
    const directory = new Directory(call);
    const listed = directory.everybody.filter(({ Id, IsArchived }) => !IsArchived && !holders.has(Id));
    return spreadsheet(call, HEADINGS.envelopes, [
      Object.values(COLUMNS).map((heading) => call.say(heading)),
      ...directory.sorted(listed),
    ]);
  }),

  UploadDataFile: postSpreadsheet(mayKeepEnvelopes, (call, sheets) => {
    const { rows } = readSheet(call, sheets, COLUMNS, ['envelope', 'name']);
    shelf.keep(
      call,
      rows.filter((row) => row.envelope),
    );
    return true;
  }),

  GetImportEnvelopesSummary: get(mayKeepEnvelopes, (call): ImportEnvelopesSummaryDto => {
    const { toStore, TotalRecords, Errors } = shelf.preview(call, planOf);
    return { TotalRecords, Envelopes: toStore.length, Errors };
  }),

  ImportEnvelopes: get(mayKeepEnvelopes, (call) => {
    const added = shelf.takeAsPreviewed(call, planOf);
    for (const envelope of added) call.store.add(envelopes, { ...envelope, ChurchServiceId: call.churchService.Id });
    return new Success(added.length, { message: texts.imported, values: { count: added.length } });
  }),
};

function planOf(call: Call, rows: EnvelopeRow[]) {
  const directory = new Directory(call);
  const taken = new Set(call.records(envelopes).map(({ EnvelopeNumber }) => EnvelopeNumber));
  const rowOfNumber = new Map<number, number>();

  function envelopeOf(row: EnvelopeRow): NewEnvelope | Fault {
    const number = envelopeOfCell(row.envelope);
    if (!number) return new Fault(texts.noNumber, { number: row.envelope });
    if (taken.has(number)) return new Fault(texts.taken, { number });
    if (rowOfNumber.has(number)) return new Fault(texts.twice, { number, row: rowOfNumber.get(number)! });
    const person = directory.find(row);
    if (person instanceof Fault) return person;
    rowOfNumber.set(number, row.row);
    return { MemberId: person.Id, EnvelopeNumber: number };
  }

  // Listed apart, so that the many rows of a file uploaded again don't crowd out the few wrong ones.
  const [wrong, known] = [new Findings(call), new Findings(call)];
  const toStore: NewEnvelope[] = [];
  for (const row of rows) {
    const envelope = envelopeOf(row);
    if (envelope instanceof Fault) (envelope.text === texts.taken ? known : wrong).leaveOut(row.row, envelope);
    else toStore.push(envelope);
  }
  return { toStore, TotalRecords: rows.length, Errors: [...wrong.all, ...known.all] };
}
