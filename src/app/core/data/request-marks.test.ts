import { TestBed } from '@angular/core/testing';
import { ActionsSubject, provideStore } from '@ngrx/store';
import { logoutCompleted } from '../state/session.actions';
import { PlayedServer, playServer } from '../testing/data-layer';
import { BaseApiService } from './base-api.service';
import { REQUEST_MARK } from './request-mark';

class Gifts extends BaseApiService {
  constructor() {
    super('Gifts', 'Core/Gift');
  }
  create = (gift: object, entry: object | null = null) => this.postResult('Create', gift, { entry });
  chart = (fields: Record<string, unknown>) => this.postFormFields('Chart', fields);
  list = () => this.postResult('List', {});
  remove = () => this.changeByGet('Delete', { id: 4 });
  read = () => this.getResult('Edit', { id: 4 });
}

type Ending = 'answered' | 'refused' | 'lost' | 'gateway' | 'cancelled' | 'running';

describe('the mark on a request', () => {
  let server: PlayedServer;
  const gifts = new Gifts();

  beforeEach(() => {
    vi.useFakeTimers();
    server = playServer(provideStore());
  });
  afterEach(() => vi.useRealTimers());

  function send(ending: Ending, call = gifts.create({ Amount: 5 })): string | null {
    const running = call.subscribe({ error: () => {} });
    const sent = server.request('Core/Gift');
    if (ending === 'answered') sent.flush({ Type: 'success' });
    if (ending === 'refused') sent.flush({ Type: 'error' });
    if (ending === 'lost') sent.error(new ProgressEvent('error'));
    if (ending === 'gateway') sent.flush('', { status: 504, statusText: 'Gateway Timeout' });
    if (ending === 'cancelled') running.unsubscribe();
    return sent.request.params.get(REQUEST_MARK);
  }

  it.each<[Ending, boolean]>([
    ['lost', true],
    ['gateway', true],
    ['cancelled', true],
    ['answered', false],
    ['refused', false],
    ['running', false],
  ])('after an equal request that is %s, is the same: %s', (ending, isSame) => {
    expect(send(ending) === send('answered')).toBe(isSame);
  });

  it('outlasts several losses and ends with the answer', () => {
    const [first, second, third, next] = [send('lost'), send('lost'), send('answered'), send('answered')];
    expect([second, third]).toEqual([first, first]);
    expect(next).not.toBe(first);
  });

  it('is new for a record that was changed in place meanwhile', () => {
    const gift = { Amount: 5 };
    const first = send('lost', gifts.create(gift));
    gift.Amount = 6;
    expect(send('answered', gifts.create(gift))).not.toBe(first);
  });

  it('tells two forms with other fields apart, which go as form fields', () => {
    gifts.chart({ Id: 5, From: '2026-06-10T12:00', Text: null }).subscribe();
    const { request } = server.request('Chart');
    expect([request.serializeBody(), request.headers.get('Content-Type')]).toEqual(['Id=5&From=2026-06-10T12:00&Text=', null]);
    expect(send('lost', gifts.chart({ Id: 5 }))).not.toBe(send('answered', gifts.chart({ Id: 6 })));
  });

  it('stays for each of several lost requests that are repeated in turn', () => {
    const both = (ending: Ending) => [5, 6].map((Amount) => send(ending, gifts.create({ Amount })));
    expect(both('lost')).toEqual(both('answered'));
  });

  it('belongs to the entry that was typed, not to an equal one, and outlasts what others are answered', () => {
    const [first, second] = [{}, {}];
    const sendOf = (entry: object, ending: Ending) => send(ending, gifts.create({ Amount: 5 }, entry));
    const mark = sendOf(first, 'lost');
    expect([sendOf(second, 'answered'), send('answered'), send('answered', gifts.remove())]).not.toContain(mark);
    expect(sendOf(first, 'answered')).toBe(mark);
  });

  it.each([
    ['another change through the same method', () => send('answered', gifts.create({ Amount: 6 }))],
    ['a change that may have undone it', () => send('answered', gifts.remove())],
    ['signing out', () => TestBed.inject(ActionsSubject).next(logoutCompleted())],
  ])('is forgotten after %s', (_, happen) => {
    const first = send('lost');
    happen();
    expect(send('answered')).not.toBe(first);
  });

  it('stays while lists are read and other changes are refused', () => {
    const first = send('lost');
    gifts.list().subscribe();
    server.request('List').flush({ Type: 'success', Message: '', ResultData: [] });
    send('refused', gifts.remove());
    expect(send('answered')).toBe(first);
  });

  it('goes with a GET that changes something, which is not repeated by itself, and with no other', () => {
    const first = send('lost', gifts.remove());
    vi.advanceTimersByTime(5000);
    expect(server.requests('Core/Gift')).toEqual([]);
    expect([typeof first, send('answered', gifts.remove()), send('answered', gifts.read())]).toEqual(['string', first, null]);
  });
});
