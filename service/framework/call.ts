import { randomBytes } from 'node:crypto';
import { RoleType } from '@app/core/enums/enums';
import { Access, accessTo, homeOf, isAdministrator, mayDo } from '../account/access';
import { SignInAttempts } from '../account/attempts';
import { User } from '../account/records';
import { Identity } from '../account/sessions';
import { accountOf } from '../admin/hierarchy';
import { ChurchService, churchServices } from '../admin/records';
import { Site, siteOf } from '../admin/site';
import { people, Person } from '../people/records';
import { isInScope } from '../people/scope';
import { Refusal, Unfinished } from './answer';
import { dayText } from './days';
import type { Change } from './given';
import { checked, Schema } from './schema';
import { FILE_STORE, Kind, Store, Stored, StoredFile } from './store';
import { say, Text, Values } from './text';

/** What a running service is made of. */
export interface Surroundings {
  store: Store;
  accessTokenSeconds: number;
  attempts: SignInAttempts;
  /** What becomes of the answers' values: see `sparse`. */
  change?: Change;
}

export interface CallInput {
  /** The text before the controller's name: the church service that the caller means. */
  church: string;
  /** What follows the method's name, such as an id. */
  rest: string;
  /** The address that the page was opened at. */
  origin: string;
  /** The caller's network address. */
  address: string;
  query: URLSearchParams;
  headers: Headers;
  body: unknown;
  files: StoredFile[];
  /** What the request has waited for already, by its key. */
  awaited: Map<string, unknown>;
}

const NOT_FOUND: Text = { en: 'This record was not found.', ar: 'لم يتم العثور على هذا السجل.' };
const NO_CHURCH: Text = {
  en: 'This address names no church. Please open the link that your church gave you.',
  ar: 'هذا العنوان لا يخص أي كنيسة. من فضلك افتح الرابط الذي أعطته لك كنيستك.',
};
const NO_PERSON: Text = { en: 'This person was not found.', ar: 'لم يتم العثور على هذا الشخص.' };

/** What a client writes into a query for a value that is absent, or that it can't write as a text. */
const NO_VALUE = ['undefined', 'null', '[object Object]'];

const LANGUAGE = /^[a-z]{2}(-[A-Za-z]{2})?$/;

/** A record of one church service or, when it names none, of a whole account. People have look-ups of their own. */
type Owned = Stored & ({ ChurchServiceId: number } | { AccountId: number }) & { ChurchServiceIds?: never };

/** One request to one method: who asks, about which church service, and what was sent. */
export class Call {
  readonly store: Store;
  readonly site: Site;
  /** The church service that the address names or, without one, the user's. A visitor may have named none. */
  readonly knownChurch: Readonly<ChurchService> | undefined;
  /** What the user may do there; none for visitors and for users of other churches. */
  readonly access: Access | undefined;

  /** Nothing of a cancelled account is shown, not even what was public. */
  private readonly isCancelled: boolean;

  constructor(
    readonly surroundings: Surroundings,
    readonly identity: Identity,
    private readonly input: CallInput,
  ) {
    this.store = surroundings.store;
    const { user } = identity;
    this.site = siteOf(this.store, new URL(input.origin).host, this.header('x-pn-clientid'));
    this.knownChurch = this.namedChurch ?? (user && homeOf(this.store, user)) ?? this.churchOfSite;
    this.isCancelled = !!this.knownChurch && !!accountOf(this.store, this.knownChurch).CancelledOn;
    const asMember = this.header('x-pn-user-member-access') === 'true';
    this.access = user && this.knownChurch && accessTo(this.store, user, this.knownChurch, asMember);
  }

  /** As `knownChurch`; without one the request is refused, as no church may be guessed. */
  get churchService(): Readonly<ChurchService> {
    return this.knownChurch ?? refuse(NO_CHURCH);
  }

  /** The same request as if it had named this church service, for public addresses that say whose record is meant. */
  inChurchService(id: number): Call {
    return id === this.knownChurch?.Id ? this : new Call(this.surroundings, this.identity, { ...this.input, church: String(id) });
  }

  /** The signed-in user, in methods that only the signed-in may call. */
  get user(): Readonly<User> {
    return this.identity.user!;
  }

  may(construct: string, permission: string): boolean {
    return this.access !== undefined && mayDo(this.access.role, construct, permission);
  }

  get isAdministrator(): boolean {
    return this.access !== undefined && isAdministrator(this.access.role);
  }

  get language(): string {
    const language = this.header('x-pn-lang');
    return LANGUAGE.test(language) ? language : '';
  }

  /** The time on the service's clock, which tests set. */
  get now(): Date {
    return this.store.clock.now;
  }

  /** The local day, "YYYY-MM-DD". */
  get today(): string {
    return dayText(this.now);
  }

  get accountId(): number {
    return accountOf(this.store, this.churchService).Id;
  }

  get origin(): string {
    return this.input.origin;
  }

  get address(): string {
    return this.input.address;
  }

  get files(): readonly StoredFile[] {
    return this.input.files;
  }

  /** The text behind the method's name. */
  get rest(): string {
    return this.input.rest;
  }

  /** The record's id: behind the method's name, in the query, or alone in the body. */
  get id(): number {
    const { rest, body } = this.input;
    const id = Number(rest || this.text('id') || this.text('Id') || (typeof body === 'object' ? NaN : body));
    if (!Number.isInteger(id)) throw new Refusal(NOT_FOUND);
    return id;
  }

  header(name: string): string {
    return this.input.headers.get(name) ?? '';
  }

  /** A query value; the words that stand for an absent value count as none. */
  text(key: string): string {
    const value = this.input.query.get(key)?.trim() ?? '';
    return NO_VALUE.includes(value) ? '' : value;
  }

  number(key: string): number {
    return Number(this.text(key)) || 0;
  }

  flag(key: string): boolean {
    return this.text(key).toLowerCase() === 'true';
  }

  /** The body or, without one, the query, as the schema gives it. What doesn't fit refuses the request with a message. */
  read<Value>(schema: Schema<Value>): Value {
    return checked(schema, this.input.body ?? queryRecord(this.input.query), this.language);
  }

  /** The query of a request that has a body, too. */
  readQuery<Value>(schema: Schema<Value>): Value {
    return checked(schema, queryRecord(this.input.query), this.language);
  }

  /** The records of a kind that belong to the church service. */
  records<T extends Owned>(of: Kind<T>): Readonly<T>[] {
    return this.store.all(of).filter((record) => this.owns(record as T));
  }

  findRecord<T extends Owned>(of: Kind<T>, id: number | null | undefined): Readonly<T> | undefined {
    const record = this.store.get(of, id);
    return record && this.owns(record as T) ? record : undefined;
  }

  /** The church service's record with this id; another's is refused like one that doesn't exist. */
  record<T extends Owned>(of: Kind<T>, id: number | null = this.id, notFound = NOT_FOUND): Readonly<T> {
    return this.findRecord(of, id) ?? refuse(notFound);
  }

  /** Staff reach the church service's people, a group leader those of their groups, a member their own family, a visitor nobody. */
  findPerson(id: number | null | undefined): Readonly<Person> | undefined {
    if (!this.access) return undefined;
    if (this.access.role.RoleType === RoleType.MemberAccessRole) return this.findOwnPerson(id);
    const person = this.store.get(people, id);
    return person && !person.IsDeleted && isInScope(person, this.access) ? person : undefined;
  }

  /** As `findPerson`; anybody else is refused. */
  person(id: number | null = this.id): Readonly<Person> {
    return this.findPerson(id) ?? refuse(NO_PERSON);
  }

  /** The caller's own person or one of their family, whatever their role. Who waits for approval is nobody's relative yet. */
  findOwnPerson(id: number | null | undefined): Readonly<Person> | undefined {
    const [own, person] = [this.store.get(people, this.identity.user?.MemberId), this.store.get(people, id)];
    if (!own || !person || person.IsDeleted) return undefined;
    const isRelative =
      own.FamilyId !== null && person.FamilyId === own.FamilyId && person.IsPendingApproval === own.IsPendingApproval;
    return person.Id === own.Id || isRelative ? person : undefined;
  }

  /** As `findOwnPerson`; anybody else is refused. */
  ownPerson(id: number | null = this.user.MemberId): Readonly<Person> {
    return this.findOwnPerson(id) ?? refuse(NO_PERSON);
  }

  /**
   * The outcome of slow work, which holds up nobody else. The first time, the method ends here and nothing that it stored
   * stays; when the work is done it begins anew, with its caller, their right and all records as they are then.
   */
  awaited<Outcome>(key: string, work: () => Promise<Outcome>): Outcome {
    const { awaited } = this.input;
    if (awaited.has(key)) return awaited.get(key) as Outcome;
    throw new Unfinished(work().then((outcome) => awaited.set(key, outcome)));
  }

  say(text: Text, values?: Values): string {
    return say(text, this.language, values);
  }

  /** Keeps an uploaded file under an address that nobody can guess. */
  keepFile(file: StoredFile): string {
    const ending = /\.\w{1,8}$/.exec(file.name)?.[0].toLowerCase() ?? '';
    const path = `${FILE_STORE}${randomBytes(16).toString('hex')}${ending}`;
    this.store.addFile(path, file);
    return path;
  }

  /** The church service that the request itself names. */
  get namedChurch(): Readonly<ChurchService> | undefined {
    return this.churchBy(this.input.church) ?? this.churchBy(this.text('pnId'));
  }

  /** A name that is no church's is a mistake, or a church that is gone: the site's own church is not what was meant. */
  private get churchOfSite(): Readonly<ChurchService> | undefined {
    const isOtherNamed = [this.input.church, this.text('pnId')].some((name) => name && !NO_VALUE.includes(name));
    return isOtherNamed ? undefined : (this.site.church ?? this.site.hostChurch);
  }

  private owns(record: Owned): boolean {
    if (this.isCancelled || !this.knownChurch) return false;
    return 'ChurchServiceId' in record ? record.ChurchServiceId === this.knownChurch.Id : record.AccountId === this.accountId;
  }

  private churchBy(name: string): Readonly<ChurchService> | undefined {
    if (!name) return undefined;
    return this.store.find(churchServices, (service) => String(service.Id) === name || service.TenantName === name.toLowerCase());
  }
}

function refuse(text: Text): never {
  throw new Refusal(text);
}

/** A key that is repeated gives a list; the words that stand for an absent value count as none. No values give no record. */
export function queryRecord(query: URLSearchParams): Record<string, unknown> | undefined {
  const entries = [...new Set(query.keys())].map((key) => {
    const values = query.getAll(key).filter((value) => !NO_VALUE.includes(value));
    return [key, values.length > 1 ? values : values[0]];
  });
  return entries.length > 0 ? Object.fromEntries(entries) : undefined;
}
