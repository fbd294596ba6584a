import { getConnInfo } from '@hono/node-server/conninfo';
import { Context } from 'hono';
import { NoticePages } from '@app/core/constants/actions';
import { JsonActionResult, JsonActionResultMode } from '@app/core/data/json-action-result';
import { NEW_PASSWORD_NEEDED, waitsForNewPassword } from '../account/demanded-password';
import { identify, Identity } from '../account/sessions';
import { Bare, Download, HandledRefusal, InvalidForm, NotAllowed, NotSignedIn, Refusal, Success, Unfinished } from './answer';
import { Call, CallInput, queryRecord, Surroundings } from './call';
import { FirstAnswer } from './first-answers';
import { given } from './given';
import { Listen, respondWithEvents } from './live';
import { anyone, Controller, Method } from './method';
import { fromJson } from './schema';
import { StoredFile } from './store';
import { Text } from './text';

const UNKNOWN: Text = { en: 'The service has no method {name}.', ar: 'لا توجد في الخدمة دالة باسم {name}.' };
const NOT_ALLOWED: Text = { en: "You don't have permission to do this.", ar: 'ليس لديك صلاحية للقيام بذلك.' };
const FAILED: Text = { en: 'Something went wrong. Please try again.', ar: 'حدث خطأ ما. من فضلك حاول مرة أخرى.' };
const GONE: Text = { en: 'This church or ministry no longer exists.', ar: 'هذه الكنيسة أو الخدمة لم تعد موجودة.' };
const TOO_LARGE: Text = {
  en: 'This is too large: at most {size} MB can be sent at once.',
  ar: 'حجم البيانات أكبر من المسموح: يمكن إرسال {size} ميجابايت كحد أقصى في المرة الواحدة.',
};

/** What every form fits into, with the photos of a family or a selection of a whole church. */
const MEGABYTES = { ofVisitors: 1, ofUsers: 4 };

/** What stands around an uploaded file. */
const ROOM = 2 ** 16;

type Sent = Pick<CallInput, 'body' | 'files'>;

interface Address {
  church: string;
  controller: string;
  method: string;
  rest: string;
}

/** Answers every request under `/api/`: finds the method, checks the caller's right, runs it and wraps its answer. */
export function dispatcher(surroundings: Surroundings, controllers: Record<string, Controller>) {
  return async (context: Context): Promise<Response> => {
    // A browser would keep the answers on its disk, confidential notes among them, for whoever uses the device next.
    context.header('Cache-Control', 'no-store');
    const address = findAddress(new URL(context.req.url).pathname, controllers);
    const method = address && controllers[address.controller][address.method];
    const awaited = new Map<string, unknown>();
    const callWith = (sent: Sent) => {
      const identity = identify(surroundings.store, context.req.header('authorization') ?? '');
      // Who still owes a new password reads what a visitor reads.
      const isHeld = waitsForNewPassword(identity, `${address?.controller}/${address?.method}`);
      const input = { ...sent, awaited };
      return { isHeld, call: callFrom(context, surroundings, isHeld ? { isExpired: false } : identity, address, input) };
    };
    let { call, isHeld } = callWith({ body: undefined, files: [] });
    if (!method?.verbs.includes(context.req.method as 'GET' | 'POST')) {
      await readBytes(context, 0);
      return context.json(result({ Type: 'error', Message: call.say(UNKNOWN, { name: context.req.path }) }));
    }
    try {
      const megabytes = mostMegabytes(method, call);
      const bytes = await readBytes(context, megabytes * 2 ** 20 + ROOM);
      const sent = await readBody(context, bytes);
      const first = new FirstAnswer(call.store, call.identity.user?.Id, new URL(context.req.url), sent);
      for (;;) {
        ({ call, isHeld } = callWith(sent));
        const repeated = first.find();
        if (repeated) return await respond(context, call, address!, repeated);
        const isForVisitor = method.right === anyone && (context.req.method === 'GET' || address!.controller === 'Account');
        if (isHeld && !isForVisitor) throw new Refusal(NEW_PASSWORD_NEEDED);
        checkRight(address!, method, call);
        if (!bytes) throw new Refusal(TOO_LARGE, { size: megabytes });
        if (context.req.method === 'POST') checkStillThere(address!, method, call);
        const answer = runOrWait(method, call, first);
        const mayHear = () => {
          const now = callWith(sent);
          return !now.isHeld && (method.right === anyone || (!!now.call.identity.user && method.right(now.call)));
        };
        if (answer instanceof Listen)
          return respondWithEvents(context, call.store, answer, surroundings.accessTokenSeconds, mayHear);
        if (!(answer instanceof Unfinished)) return await respond(context, call, address!, answer);
        await answer.work;
      }
    } catch (error) {
      return respondToFailure(context, call, method, error);
    }
  };
}

/** The church service's id may stand before the controller; runs of slashes count as one. */
export function findAddress(path: string, controllers: Record<string, Controller>): Address | undefined {
  const segments = path.split('/').filter(Boolean).slice(1).map(decode);
  for (const start of [0, 1]) {
    for (const length of [3, 2, 1]) {
      const controller = segments.slice(start, start + length).join('/');
      if (!Object.hasOwn(controllers, controller)) continue;
      const [first = '', ...rest] = segments.slice(start + length);
      const isMethod = Object.hasOwn(controllers[controller], first);
      return {
        church: start === 1 ? segments[0] : '',
        controller,
        method: isMethod ? first : '',
        rest: (isMethod ? rest : [first, ...rest]).join('/'),
      };
    }
  }
  return undefined;
}

function decode(segment: string): string {
  try {
    return decodeURIComponent(segment);
  } catch {
    return segment;
  }
}

function callFrom(
  context: Context,
  surroundings: Surroundings,
  identity: Identity,
  address: Address | undefined,
  sent: Pick<CallInput, 'body' | 'files' | 'awaited'>,
): Call {
  const url = new URL(context.req.url);
  return new Call(surroundings, identity, {
    church: address?.church ?? '',
    rest: address?.rest ?? '',
    origin: url.origin,
    address: getConnInfo(context).remote.address ?? '',
    query: url.searchParams,
    headers: context.req.raw.headers,
    ...sent,
  });
}

/** Only who may use the method is read at length, as reading holds up everybody else. */
function mostMegabytes(method: Method, call: Call): number {
  if (method.right === anyone) return method.megabytes ?? MEGABYTES.ofVisitors;
  return call.identity.user && method.right(call) ? (method.megabytes ?? MEGABYTES.ofUsers) : MEGABYTES.ofVisitors;
}

/** Nothing when there are more. Those are read to their end all the same: a browser hears no answer while it sends. */
async function readBytes(context: Context, most: number): Promise<Buffer<ArrayBuffer> | undefined> {
  const chunks: Uint8Array[] = [];
  let size = 0;
  for await (const chunk of context.req.raw.body ?? []) {
    size += chunk.length;
    if (size <= most) chunks.push(chunk);
    else chunks.length = 0;
  }
  return size <= most ? Buffer.concat(chunks) : undefined;
}

async function readBody(context: Context, bytes: Buffer<ArrayBuffer> | undefined): Promise<Sent> {
  if (!bytes?.length) return { body: undefined, files: [] };
  const type = context.req.header('content-type') ?? '';
  if (type.startsWith('application/x-www-form-urlencoded'))
    return { body: queryRecord(new URLSearchParams(bytes.toString())), files: [] };
  // A lone text may come without the quotes that would make it JSON.
  if (!type.startsWith('multipart/')) return { body: fromJson(bytes.toString()), files: [] };
  // A broken form counts as an empty one; the method then says what it misses.
  const form = await new Response(bytes, { headers: { 'content-type': type } }).formData().catch(() => new FormData());
  const sent = [...form.values()].filter((entry): entry is File => entry instanceof File);
  const files = await Promise.all(sent.map(readFile));
  return { body: Object.fromEntries([...form].filter(([, entry]) => typeof entry === 'string')), files };
}

async function readFile(file: File): Promise<StoredFile> {
  return { name: file.name, type: file.type, bytes: new Uint8Array(await file.arrayBuffer()) };
}

/** Whoever comes with a token that no longer holds is no visitor: what they send would be in nobody's name. `Account` lets them in again. */
function checkRight({ controller }: Address, { right }: Method, call: Call): void {
  const { user, isExpired, isOver } = call.identity;
  if (right === anyone && (controller === 'Account' || !(isExpired || isOver))) return;
  if (!user) throw new NotSignedIn(isExpired);
  if (!right(call)) throw new NotAllowed();
}

/** A page that is still open in a deleted ministry must not change the user's own church instead. `Account` leads out of it. */
function checkStillThere({ church, controller }: Address, { right }: Method, call: Call): void {
  if (right !== anyone && controller !== 'Account' && Number(church) > 0 && !call.namedChurch) throw new Refusal(GONE);
}

/** What the method answers or, when it has to wait for something first, what that is. */
function runOrWait(method: Method, call: Call, first: FirstAnswer): Listen | Download | Bare | Unfinished {
  try {
    return call.store.transaction(() => run(method, call, first));
  } catch (error) {
    if (error instanceof Unfinished) return error;
    throw error;
  }
}

/** An answer is kept for a repeat only when the method changed something: whoever reads again wants to see what is new. */
function run(method: Method, call: Call, first: FirstAnswer): Listen | Download | Bare {
  const changesBefore = call.store.changeCount;
  const answer = method.run(call);
  if (answer instanceof Listen || answer instanceof Download) return answer;
  const json = answer instanceof Bare ? answer : new Bare(resultRecord(call, answer));
  if (call.store.changeCount > changesBefore) first.keep(json);
  return json;
}

function resultRecord(call: Call, answer: unknown): JsonActionResult {
  const { data, more } = answer instanceof Success ? answer : new Success(answer);
  return result({
    Message: more.message && call.say(more.message, more.values),
    ResultData: data ?? null,
    RedirectAction: more.redirect,
    OpenInModal: more.inModal,
  });
}

async function respond(
  context: Context,
  call: Call,
  { controller, method }: Address,
  answer: Download | Bare,
): Promise<Response> {
  if (answer instanceof Download) return respondWithFile(context, answer);
  return context.json(given(`${controller}/${method}`, answer.body, call.surroundings.change) as object);
}

async function respondWithFile(context: Context, { name, type, bytes }: Download): Promise<Response> {
  const content = typeof bytes === 'function' ? await bytes() : bytes;
  context.header('Content-Type', type);
  context.header('Content-Disposition', `attachment; filename="${encodeURI(name).replaceAll(';', '')}"`);
  return context.body(content as string);
}

function respondToFailure(context: Context, call: Call, method: Method, error: unknown): Response {
  if (error instanceof NotSignedIn) {
    if (error.isExpired) context.header('token-expired', 'true');
    return context.json(result({ Type: 'error' }), 401);
  }
  if (error instanceof NotAllowed) {
    if (method.isDownload || error.isDownload)
      return context.json(result({ Type: 'error', RedirectAction: NoticePages.notAuthorized }), 302);
    return context.json(result({ Type: 'error', Message: call.say(NOT_ALLOWED) }));
  }
  if (error instanceof Refusal) {
    return context.json(
      result({
        Type: 'error',
        Message: call.say(error.text, error.values),
        ResultData: error.data,
        RedirectAction: error.redirect,
        JsonActionResultMode: error instanceof HandledRefusal ? JsonActionResultMode.Custom : undefined,
      }),
    );
  }
  if (error instanceof InvalidForm) {
    return context.json(result({ Type: 'modelStateError', ResultData: error.texts.map((text) => call.say(text)) }));
  }
  console.error(`${context.req.method} ${context.req.path} failed:`, error);
  return context.json(result({ Type: 'error', Message: call.say(FAILED) }), 500);
}

function result(parts: Partial<JsonActionResult>): JsonActionResult {
  return {
    Type: parts.Type ?? 'success',
    Message: parts.Message ?? '',
    DebugMessage: null,
    ResultData: parts.ResultData ?? null,
    RedirectAction: parts.RedirectAction ?? null,
    OpenInModal: parts.OpenInModal ?? false,
    JsonActionResultMode: parts.JsonActionResultMode ?? JsonActionResultMode.Default,
  };
}
