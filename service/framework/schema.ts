/**
 * The building blocks of what a method accepts: `import * as is from '../framework/schema'`, then `call.read(is.record({ … }))`.
 *
 * Clients send null for what is empty, and a GET query holds only texts, so every block takes both. A value that is
 * missing becomes the block's empty value; one of the wrong type or length refuses the request.
 */
import * as v from 'valibot';
import { SortDirection } from '@app/core/enums/enums';
import { roundMoney } from '@app/core/utilities/money';
import { Refusal } from './answer';
import { dayText, momentText } from './days';
import { nameOfPath } from './screen-names';
import { Text } from './text';

export type Schema<Value = unknown> = v.GenericSchema<unknown, Value>;

/** The type of what a schema gives: `type SentGroup = is.Output<typeof sentGroup>`. */
export type Output<S extends v.GenericSchema> = v.InferOutput<S>;

/**
 * A block for each field that a client's record has: `{ … } satisfies is.FieldsOf<Fund>`. Without it, a field that only the
 * client knows would be dropped and the save still be called a success. What the service knows better is named as `Unread`.
 */
export type FieldsOf<Sent, Unread extends keyof Sent = never> = Record<Exclude<keyof Sent, Unread>, Schema>;

/** The fields of a filter that `listRequest` reads. */
export type Paging = 'Page' | 'PageSize';

type Fields = Record<string, v.GenericSchema>;
type RecordOf<F extends Fields> = { [Name in keyof F]: Output<F[Name]> };

const INVALID: Text = { en: 'The value of "{field}" is not valid.', ar: 'قيمة "{field}" غير صحيحة.' };
const TOO_LONG: Text = { en: 'The value of "{field}" is too long.', ar: 'قيمة "{field}" أطول من المسموح.' };
const UNREADABLE: Text = { en: 'The request could not be read.', ar: 'تعذرت قراءة الطلب.' };

const DAY = /^\d{4}-\d\d-\d\d(?=$|[T ])/;
const MOMENT = /^\d{4}-\d\d-\d\d([T ]\d\d:\d\d(:\d\d(\.\d+)?)?(Z|[+-]\d\d:?\d\d)?)?$/;
const LARGEST_NUMBER = 1e12;

/** Far deeper than any form, and not yet so deep that walking through it fails. */
const DEEPEST = 100;

/** The value as the schema gives it, or a refusal that names the field as the screen does. Methods use `call.read`. */
export function checked<S extends v.GenericSchema>(schema: S, value: unknown, language = ''): Output<S> {
  const { success, output, issues } = v.safeParse(schema, value, { abortEarly: true });
  if (success) return output;
  const field = v.getDotPath(issues[0]);
  if (!field) throw new Refusal(UNREADABLE);
  const text = issues[0].type === 'max_length' ? TOO_LONG : INVALID;
  throw new Refusal(text, { field: nameOfPath(language, field) });
}

/** What the JSON stands for; a text that is none stays as it is. */
export function fromJson(text: string): unknown {
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    return text;
  }
  if (isDeeper(value, DEEPEST)) throw new Refusal(UNREADABLE);
  return value;
}

function isDeeper(value: unknown, levels: number): boolean {
  if (typeof value !== 'object' || value === null) return false;
  return levels === 0 || Object.values(value).some((inner) => isDeeper(inner, levels - 1));
}

/** A trimmed text; empty is ''. */
export const text = (maxLength = 250): Schema<string> =>
  block((value) => (typeof value === 'string' ? value.trim() : (value ?? '')), v.pipe(v.string(), v.maxLength(maxLength)));

/** A text of many lines, such as a note. */
export const longText = text(20_000);

/** What an editor wrote, with its pictures inside. It is stored as it came; whoever shows it sanitises it. */
export const html = text(9_000_000);

/** Spaces count in a password, so it isn't trimmed. */
export const password: Schema<string> = block((value) => value ?? '', v.pipe(v.string(), v.maxLength(250)));

/** Empty is 0. */
export const number: Schema<number> = block(
  toNumber,
  v.pipe(v.number(), v.minValue(-LARGEST_NUMBER), v.maxValue(LARGEST_NUMBER)),
);

/** A number without a fraction, within bounds; empty is 0. */
export const integer = (min = 0, max = 1_000_000): Schema<number> =>
  block(toNumber, v.pipe(v.number(), v.integer(), v.minValue(min), v.maxValue(max)));

/** Empty is 0, which no record has. Forms give new rows ids below 0. Look the record up with `call.record` or `call.person`. */
export const id = integer(-Number.MAX_SAFE_INTEGER, Number.MAX_SAFE_INTEGER);

/** An id that travels as a text or as a number, such as a scrambled one; gives the text, and empty is ''. */
export const key: Schema<string> = block((value) => (typeof value === 'number' ? String(value) : value), text(100));

/** Money as people write it (12.5), not below 0 and rounded to cents; empty is 0. */
export const amount: Schema<number> = v.pipe(
  number,
  v.minValue(0),
  v.transform((value) => roundMoney(value)),
);

/** Empty is false. */
export const flag: Schema<boolean> = block((value) => {
  if (isEmpty(value)) return false;
  return typeof value === 'string' && /^(true|false)$/i.test(value) ? value.toLowerCase() === 'true' : value;
}, v.boolean());

/** A day as "YYYY-MM-DD"; a time behind it is dropped. Empty is null. */
export const day: Schema<string | null> = orNull(
  v.pipe(
    v.string(),
    v.check(beginsWithDay),
    v.transform((value) => value.slice(0, 10)),
  ),
);

/** A local moment as "YYYY-MM-DDTHH:mm:ss"; one that names its time zone is converted. Empty is null. */
export const dateTime: Schema<string | null> = orNull(
  v.pipe(
    v.string(),
    v.regex(MOMENT),
    v.check(beginsWithDay),
    v.transform((value) => new Date(value.length === 10 ? `${value}T00:00` : value.replace(' ', 'T'))),
    v.date(),
    v.transform(momentText),
  ),
);

/** A member of an enumeration. Without `whenEmpty` it must be sent. */
export function oneOf<E extends Record<string, string | number>>(members: E, whenEmpty?: E[keyof E]): Schema<E[keyof E]> {
  // A numeric enumeration also maps its numbers back to their names.
  const values = Object.keys(members)
    .filter((key) => Number.isNaN(Number(key)))
    .map((key) => members[key] as E[keyof E]);
  const meant = (value: unknown) => values.find((one) => one === value || String(one) === value) ?? value;
  return block((value) => (isEmpty(value) ? whenEmpty : meant(value)), v.picklist(values));
}

/** Empty is []. A query may hold the list as JSON, with commas, or by repeating its key. */
export function list<S extends v.GenericSchema>(item: S, maxLength = 1000): Schema<Output<S>[]> {
  return block(toList, v.pipe(v.array(v.unknown()), v.maxLength(maxLength), v.array(item)));
}

export const ids = list(id, 100_000);

/** Fields that the record doesn't name are dropped. A missing record counts as one of empty fields. */
export function record<F extends Fields>(fields: F): Schema<RecordOf<F>> {
  const names = Object.keys(fields);
  const onlyThese = (value: unknown) => (isRecord(value) ? Object.fromEntries(names.map((name) => [name, value[name]])) : null);
  return block((value) => onlyThese(toRecord(value)), v.object(fields)) as Schema<RecordOf<F>>;
}

/** Like `record`, but a field that wasn't sent stays absent: for changes that keep what they don't mention. */
export function partial<F extends Fields>(fields: F): Schema<Partial<RecordOf<F>>> {
  const onlyRecord = (value: unknown) => (isRecord(value) ? value : null);
  return block((value) => onlyRecord(toRecord(value)), v.partial(v.object(fields))) as Schema<Partial<RecordOf<F>>>;
}

/** Empty is null instead of the block's own empty value: `is.orNull(is.id)`. */
export function orNull<S extends v.GenericSchema>(schema: S): Schema<Output<S> | null> {
  return block((value) => (isEmpty(value) ? null : value), v.nullable(schema));
}

/** The first of the blocks that the value fits. */
export function anyOf<S extends Schema[]>(...schemas: S): Schema<Output<S[number]>> {
  return v.union(schemas);
}

/** Any JSON of a bounded size, for settings that the service keeps and hands back without reading them. */
export const json = (maxLength = 100_000): Schema<unknown> =>
  v.pipe(
    v.unknown(),
    v.transform((value) => JSON.stringify(value ?? null)),
    v.maxLength(maxLength),
    v.parseJson(),
  );

/** What every list screen sends. A filter adds its own: `is.record({ ...is.listFields, FundId: is.id })`. */
export const listFields = {
  // -1 stands for all rows.
  Page: integer(-1),
  PageSize: integer(-1, Number.MAX_SAFE_INTEGER),
  Sort: orNull(record({ Member: text(), SortDirection: orNull(oneOf(SortDirection)) })),
  SearchText: text(),
  SelectAll: flag,
  SelectedOrExcludedIds: ids,
  ConfirmedCount: integer(),
};

export const listRequest = record(listFields);

/** Brings a value into shape before the schema judges it. */
function block<S extends v.GenericSchema>(prepare: (value: unknown) => unknown, schema: S): Schema<Output<S>> {
  return v.pipe(v.unknown(), v.transform(prepare), schema as Schema<Output<S>>);
}

function isEmpty(value: unknown): boolean {
  return value === undefined || value === null || value === '';
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

function beginsWithDay(value: string): boolean {
  const [written] = DAY.exec(value) ?? [];
  return written !== undefined && dayText(new Date(`${written}T12:00`)).padStart(10, '0') === written;
}

function toNumber(value: unknown): unknown {
  if (isEmpty(value)) return 0;
  return typeof value === 'string' ? Number(value) : value;
}

function toList(value: unknown): unknown {
  if (isEmpty(value)) return [];
  if (typeof value === 'number') return [value];
  if (typeof value !== 'string') return value;
  return value.startsWith('[') ? fromJson(value) : value.split(',');
}

function toRecord(value: unknown): unknown {
  if (isEmpty(value)) return {};
  return typeof value === 'string' ? fromJson(value) : value;
}
