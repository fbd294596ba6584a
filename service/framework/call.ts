import { randomBytes } from 'node:crypto';
import { Access, accessTo, homeOf, isAdministrator, mayDo } from '../account/access';
import { SignInAttempts } from '../account/attempts';
import { User } from '../account/records';
import { Identity } from '../account/sessions';
import { ChurchService, churchServices } from '../admin/records';
import { Site, siteOf } from '../admin/site';
import { Refusal } from './answer';
import { Store, StoredFile } from './store';
import { say, Text, Values } from './text';

/** What a running service is made of. */
export interface Surroundings {
  store: Store;
  accessTokenSeconds: number;
  attempts: SignInAttempts;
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
}

const NOT_FOUND: Text = { en: 'This record was not found.', ar: 'لم يتم العثور على هذا السجل.' };

/** One request to one method: who asks, about which church service, and what was sent. */
export class Call {
  readonly store: Store;
  readonly site: Site;
  /** The church service that the address names or, without one, the user's. */
  readonly churchService: Readonly<ChurchService>;
  /** What the user may do there; none for visitors and for users of other churches. */
  readonly access: Access | undefined;

  constructor(
    readonly surroundings: Surroundings,
    readonly identity: Identity,
    private readonly input: CallInput,
  ) {
    this.store = surroundings.store;
    const { user } = identity;
    this.site = siteOf(this.store, new URL(input.origin).host, this.header('x-pn-clientid'));
    this.churchService =
      this.namedChurch ?? (user && homeOf(this.store, user)) ?? this.site.church ?? this.store.all(churchServices)[0];
    this.access = user && accessTo(this.store, user, this.churchService, this.header('x-pn-user-member-access') === 'true');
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
    return this.header('x-pn-lang');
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
    return value === 'undefined' || value === 'null' ? '' : value;
  }

  number(key: string): number {
    return Number(this.text(key)) || 0;
  }

  flag(key: string): boolean {
    return this.text(key).toLowerCase() === 'true';
  }

  /** What was sent as a record, in the body or, with GET, in the query; nothing in it can be relied on. */
  sent<T>(): Partial<T> {
    return (this.input.body ?? Object.fromEntries(this.input.query)) as Partial<T>;
  }

  /** What was sent as a text alone. */
  get words(): string {
    return typeof this.input.body === 'string' ? this.input.body.trim() : '';
  }

  /** What was sent as a list. */
  list<T>(): T[] {
    return Array.isArray(this.input.body) ? this.input.body : [];
  }

  say(text: Text, values?: Values): string {
    return say(text, this.language, values);
  }

  /** Keeps an uploaded file under an address that nobody can guess. */
  keepFile(file: StoredFile): string {
    const ending = /\.\w{1,8}$/.exec(file.name)?.[0].toLowerCase() ?? '';
    const path = `/api/files/${randomBytes(16).toString('hex')}${ending}`;
    this.store.addFile(path, file);
    return path;
  }

  /** A name that is no church service's, such as "public" before an article's page, counts as none. */
  get namedChurch(): Readonly<ChurchService> | undefined {
    return this.churchBy(this.input.church) ?? this.churchBy(this.text('pnId'));
  }

  private churchBy(name: string): Readonly<ChurchService> | undefined {
    if (!name) return undefined;
    return this.store.find(churchServices, (service) => String(service.Id) === name || service.TenantName === name.toLowerCase());
  }
}
