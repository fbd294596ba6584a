import { Constants } from '@app/core/constants/constants';
import { sumMoney } from '@app/core/utilities/money';
import { ContributionMethodType } from '@app/giving/contributions/records/enums';
import { dateFormats } from '../admin/application-settings';
import { BUILT_IN_METHODS, fundsOf, methodOfType, methodsOf } from '../contributions/books';
import { HEADINGS } from '../contributions/headings';
import { moneyText } from '../contributions/money-text';
import { envelopes, type Gift, type GiftLine } from '../contributions/records';
import { Call } from '../framework/call';
import { writtenDay } from '../framework/days';
import { inEachLanguage } from '../framework/own-words';
import { Text, Values } from '../framework/text';
import { cleanText } from '../people/search';
import { amountOfCell, canBeTwoAmounts, dayOfCell, dayReader, envelopeOfCell, phoneKey } from './cells';
import { areToldApart, Directory, Named, nameKey, severalCalled } from './directory';
import { RecordedGifts } from './recorded-gifts';
import { Fault, Findings, quoted, Row, swappedDates } from './sheet';

const { Constructs, Permissions } = Constants.Security;

export const GIFT_COLUMNS = {
  date: HEADINGS.date,
  name: HEADINGS.name,
  envelope: HEADINGS.envelope,
  email: { en: 'Email', ar: 'البريد الإلكتروني' },
  mobile: { en: 'Mobile Phone', ar: 'الموبايل' },
  amount: HEADINGS.amount,
  fund: HEADINGS.fund,
  method: HEADINGS.method,
  check: HEADINGS.check,
  note: HEADINGS.note,
} satisfies Record<string, Text>;

/** As in the forms where these are typed. */
const LONGEST = { name: 200, email: 250, mobile: 50, fund: 100, check: 50, note: 2000 };

const texts = {
  noDate: {
    en: '"{cell}" is not a date. Please write it like {example}.',
    ar: '"{cell}" ليس تاريخًا. من فضلك اكتبه هكذا: {example}.',
  },
  twoDays: {
    en: '"{cell}" can be two days. Please write it like {example}.',
    ar: 'قد يعني "{cell}" يومين مختلفين. من فضلك اكتبه هكذا: {example}.',
  },
  noAmount: { en: '"{cell}" is not an amount above 0, such as 25.50.', ar: '"{cell}" ليس مبلغًا أكبر من صفر، مثل 25.50.' },
  twoAmounts: {
    en: '"{cell}" can be two amounts. Please write it without the point, or with two decimals.',
    ar: 'قد يعني "{cell}" مبلغين مختلفين. من فضلك اكتبه دون النقطة أو برقمين عشريين.',
  },
  otherSum: {
    en: 'The amounts of the funds don\'t add up to "{cell}".',
    ar: 'مجموع مبالغ الصناديق لا يساوي "{cell}".',
  },
  missing: { en: '"{column}" is empty.', ar: '"{column}" فارغ.' },
  tooLong: { en: '"{column}" is too long.', ar: '"{column}" أطول من المسموح.' },
  noMethod: { en: 'There is no payment method "{cell}".', ar: 'لا توجد طريقة دفع باسم "{cell}".' },
  noEnvelope: { en: 'Nobody has the envelope number {cell}.', ar: 'لا أحد يحمل رقم الظرف {cell}.' },
  otherHolder: {
    en: 'The envelope number {cell} belongs to {holder}, not to "{name}".',
    ar: 'رقم الظرف {cell} يخص {holder} وليس "{name}".',
  },
  noEmail: { en: '"{cell}" is not an e-mail address and is not stored.', ar: '"{cell}" ليس بريدًا إلكترونيًا ولن يتم حفظه.' },
  noMobile: { en: '"{cell}" is not a phone number and is not stored.', ar: '"{cell}" ليس رقم هاتف ولن يتم حفظه.' },
  newContact: {
    en: '"{name}" was not found and will be added as a contact.',
    ar: 'لم يتم العثور على "{name}"، وستُضاف جهة اتصال بهذا الاسم.',
  },
  otherDetails: {
    en: '"{name}" has another e-mail address or mobile number here. Please check that it is the same person.',
    ar: 'البريد الإلكتروني أو رقم الموبايل المسجل هنا لـ "{name}" مختلف. من فضلك تأكد أنه الشخص نفسه.',
  },
  unread: { en: 'The column "{name}" is not imported.', ar: 'لن يُستورد العمود "{name}".' },
  recorded: {
    en: 'This contribution is already recorded. If it is a second one, give it a note of its own.',
    ar: 'هذا التبرع مسجل بالفعل. إذا كان تبرعًا آخر فاكتب له ملاحظة خاصة به.',
  },
  newFund: { en: 'The fund "{name}" will be created.', ar: 'سيتم إنشاء الصندوق "{name}".' },
  future: { en: 'The date lies in the future.', ar: 'التاريخ في المستقبل.' },
  corrected: {
    en: 'The books also have {amount} from this giver for this day and fund, which is not in this file. If this row corrects it, delete that one.',
    ar: 'يوجد في السجلات أيضًا {amount} من هذا المتبرع لنفس اليوم والصندوق، وليس في هذا الملف. إذا كان هذا الصف تصحيحًا له فاحذفه.',
  },
  repeated: {
    en: 'A contribution with the same giver, date and amount is already recorded.',
    ar: 'يوجد تبرع مسجل بالفعل بنفس المتبرع والتاريخ والمبلغ.',
  },
} satisfies Record<string, Text>;

export type GiftRow = Row<keyof typeof GIFT_COLUMNS> & {
  /** An exported list has a column for each fund in place of one that names it. */
  shares?: [fund: string, amount: string][];
};

export interface GiftSheet {
  rows: GiftRow[];
  /** The headings of filled columns that the template doesn't have. */
  unread: string[];
}

type NewContact = [key: string, Required<Omit<Named, 'id'>>];

/** A stored record's id, or the key of one that the import creates. */
type Reference = number | string;

export interface PlannedGift extends Pick<Gift, 'Date' | 'MethodId' | 'EnvelopeNumber' | 'CheckNo' | 'Note'> {
  amount: number;
  fund: Reference;
  /** For a gift to several funds; `fund` then holds their ids. */
  lines?: GiftLine[];
  /** Null for an anonymous gift. */
  giver: Reference | null;
}

/** One text for the funds of a gift, in whatever order they stand. */
export const fundsIn = (lines: readonly GiftLine[]): string =>
  lines
    .map(({ FundId }) => FundId)
    .sort((a, b) => a - b)
    .join('+');

/** What importing the rows would store, and what is wrong with them. It stores nothing of them. */
export class GiftPlan {
  readonly toStore = {
    gifts: [] as PlannedGift[],
    newFunds: [] as [key: string, name: string][],
    newContacts: [] as NewContact[],
  };
  readonly warnings: string[];
  readonly errors: string[];

  private readonly remarks: Findings;
  private readonly directory: Directory;
  private readonly dateFormat: string;
  private readonly dayOf: (cell: string) => string | undefined;
  private readonly funds: Map<string, Reference>;
  private readonly methods = new Map<string, number>();
  private readonly holders: Map<number, number>;
  private readonly recorded: RecordedGifts;
  private readonly newContactsByName = new Map<string, NewContact[]>();
  private readonly anonymousKeys: string[];

  constructor(
    private readonly call: Call,
    { rows, unread }: GiftSheet,
  ) {
    const { store, churchService } = call;
    this.remarks = new Findings(call);
    this.directory = new Directory(call);
    this.dateFormat = dateFormats[churchService.DateFormatMode];
    const dates = rows.map(({ date }) => date);
    this.dayOf = dayReader(dates, this.dateFormat, call.today);
    this.holders = new Map(call.records(envelopes).map(({ EnvelopeNumber, MemberId }) => [EnvelopeNumber, MemberId]));
    this.recorded = new RecordedGifts(call);
    this.anonymousKeys = ['', ...inEachLanguage(HEADINGS.anonymous)].map(nameKey);

    // An empty cell means the default fund, and cash.
    const funds = fundsOf(store, churchService.Id);
    this.funds = new Map(funds.map(({ Id, Name }) => [cleanText(Name), Id]));
    if (funds.length) this.funds.set('', funds[0].Id);
    this.methods.set('', methodOfType(store, churchService.Id, ContributionMethodType.Cash).Id);
    for (const method of methodsOf(store, churchService.Id)) {
      const names = method.MethodType ? inEachLanguage(BUILT_IN_METHODS[method.MethodType]) : [method.Name];
      for (const name of names) this.methods.set(cleanText(name), method.Id);
    }

    // Listed apart, so that the many rows of a file uploaded again don't crowd out the few wrong ones.
    const [wrong, repeated] = [new Findings(call), new Findings(call)];
    const rowNumbers: number[] = [];
    for (const row of rows) {
      const gift = this.giftOf(row);
      if (gift instanceof Fault) wrong.leaveOut(row.row, gift);
      else if (this.recorded.match(gift, row.name)) repeated.leaveOut(row.row, new Fault(texts.recorded));
      else {
        this.add(gift, row);
        rowNumbers.push(row.row);
      }
    }
    for (const [index, gift] of this.toStore.gifts.entries()) {
      const earlier = this.recorded.replacedBy(gift);
      if (earlier && earlier !== gift.amount)
        this.remarks.remark(rowNumbers[index], texts.corrected, { amount: moneyText(earlier, churchService) });
    }
    const unreadColumns = unread.map((name) => call.say(texts.unread, { name: quoted(name) }));
    this.warnings = [...swappedDates(call, dates), ...unreadColumns, ...this.remarks.all];
    this.errors = [...wrong.all, ...repeated.all];
  }

  private giftOf(row: GiftRow): PlannedGift | Fault {
    const { call } = this;
    const about = (column: keyof typeof GIFT_COLUMNS) => ({ column: call.say(GIFT_COLUMNS[column]), cell: row[column] });
    const lines = row.fund ? [] : this.linesOf(row);
    if (lines instanceof Fault) return lines;
    const fund = lines.length ? fundsIn(lines) : (this.funds.get(cleanText(row.fund)) ?? cleanText(row.fund));
    const missing = !row.date ? 'date' : !row.amount ? 'amount' : !fund && 'fund';
    if (missing) return new Fault(texts.missing, about(missing));
    const tooLong = (Object.keys(LONGEST) as (keyof typeof LONGEST)[]).find((column) => row[column].length > LONGEST[column]);
    if (tooLong) return new Fault(texts.tooLong, about(tooLong));
    const day = this.dayOf(row.date);
    if (!day) return this.unreadDate(row.date);
    const amount = amountOfCell(row.amount, call.churchService.CurrencySymbol);
    if (!amount) return new Fault(canBeTwoAmounts(row.amount) ? texts.twoAmounts : texts.noAmount, about('amount'));
    if (row.shares?.length && !row.fund && sumMoney(lines.map((line) => line.Amount)) !== amount)
      return new Fault(texts.otherSum, about('amount'));
    const MethodId = this.methods.get(cleanText(row.method));
    if (!MethodId) return new Fault(texts.noMethod, about('method'));
    const EnvelopeNumber = envelopeOfCell(row.envelope) ?? 0;
    // An export writes 0 for a gift without an envelope.
    const giver = /^0*$/.test(row.envelope) ? this.namedGiver(row) : this.holderOf(EnvelopeNumber, row);
    if (giver instanceof Fault) return giver;
    return { Date: day, amount, fund, lines, giver, MethodId, EnvelopeNumber, CheckNo: row.check, Note: row.note };
  }

  private linesOf({ shares = [] }: GiftRow): GiftLine[] | Fault {
    const lines: GiftLine[] = [];
    for (const [fund, cell] of shares) {
      if (!cell) continue;
      const Amount = amountOfCell(cell, this.call.churchService.CurrencySymbol);
      if (!Amount) return new Fault(canBeTwoAmounts(cell) ? texts.twoAmounts : texts.noAmount, { cell });
      lines.push({ FundId: Number(this.funds.get(cleanText(fund))), Amount });
    }
    return lines;
  }

  private unreadDate(cell: string): Fault {
    const { call, dateFormat } = this;
    const hasBothOrders = dayOfCell(cell, 'dd/MM/yyyy', call.today) && dayOfCell(cell, 'MM/dd/yyyy', call.today);
    return hasBothOrders
      ? new Fault(texts.twoDays, { cell, example: call.today })
      : new Fault(texts.noDate, { cell, example: writtenDay(call.today, dateFormat) });
  }

  private holderOf(number: number, { name, envelope: cell }: GiftRow): number | Fault {
    const holder = this.call.findPerson(this.holders.get(number));
    if (!holder) return new Fault(texts.noEnvelope, { cell });
    // A family shares its envelope; anybody else's name means that a digit is wrong.
    const isOfHolder = this.directory
      .called(name)
      .some(({ Id, FamilyId }) => Id === holder.Id || (FamilyId && FamilyId === holder.FamilyId));
    return !name || isOfHolder ? holder.Id : new Fault(texts.otherHolder, { cell, name, holder: this.directory.nameOf(holder) });
  }

  private namedGiver(row: GiftRow): Reference | null | Fault {
    const key = nameKey(row.name);
    if (this.anonymousKeys.includes(key) && (row.name || (!row.email && !row.mobile))) return null;
    if (key && !this.directory.called(row.name).length && this.call.may(Constructs.contacts, Permissions.Add))
      return this.newContactOf(row);
    const person = this.directory.find(row);
    return person instanceof Fault ? person : person.Id;
  }

  /** Strangers of one name are one contact, unless the file tells them apart. */
  private newContactOf(row: GiftRow): string | Fault {
    const namesakes = this.newContactsByName.get(nameKey(row.name)) ?? [];
    const fitting = namesakes.filter(([, contact]) => !areToldApart(contact, row));
    return fitting.length > 1 ? severalCalled(row.name) : (fitting[0]?.[0] ?? `row ${row.row}`);
  }

  /** Only a row that is imported brings a new fund or contact. */
  private add(gift: PlannedGift, giftRow: GiftRow): void {
    const { row, name, email, mobile, fund } = giftRow;
    const warn = (text: Text, values?: Values) => this.remarks.remark(row, text, values);
    this.toStore.gifts.push(gift);
    if (typeof gift.fund === 'string' && !gift.lines?.length && !this.funds.has(gift.fund)) {
      this.funds.set(gift.fund, gift.fund);
      this.toStore.newFunds.push([gift.fund, fund]);
      warn(texts.newFund, { name: fund });
    }
    if (typeof gift.giver === 'string') {
      const contact = this.contactFor(gift.giver, giftRow);
      const isEmail = Constants.Regex.emailRegex.test(email);
      // Any of the contact's rows may be the one that has the address or the number.
      contact.email ||= isEmail ? email : '';
      contact.mobile ||= phoneKey(mobile) && mobile;
      if (email && !isEmail) warn(texts.noEmail, { cell: email });
    } else if (gift.giver && name && !gift.EnvelopeNumber) {
      const { Email, Mobile } = this.directory.reachOf(this.call.person(gift.giver));
      if (areToldApart({ email, mobile }, { email: Email, mobile: Mobile ?? '' })) warn(texts.otherDetails, { name });
    }
    if (gift.Date > this.call.today) warn(texts.future);
    if (this.recorded.hasSimilar(gift)) warn(texts.repeated);
  }

  private contactFor(key: string, { name, mobile, row }: GiftRow): NewContact[1] {
    const namesakes = this.newContactsByName.get(nameKey(name)) ?? [];
    const known = namesakes.find(([one]) => one === key);
    if (known) return known[1];
    const added: NewContact = [key, { name, email: '', mobile: '' }];
    this.newContactsByName.set(nameKey(name), [...namesakes, added]);
    this.toStore.newContacts.push(added);
    this.remarks.remark(row, texts.newContact, { name });
    if (mobile && !phoneKey(mobile)) this.remarks.remark(row, texts.noMobile, { cell: mobile });
    return added[1];
  }
}
