import { TestBed } from '@angular/core/testing';
import { LayerHistory } from '../layers/layer-history';
import { Layers } from '../layers/layers';
import { Globals } from '../state/globals';
import { FreeMoment } from './free-moment';

describe('a question that nobody asked for', () => {
  const globals = { currentUserSettingsVm: {} as object | null };
  let moments: FreeMoment;
  const seconds = (count: number) => vi.advanceTimersByTime(count * 1000);
  const ask = (question: string, delay = 10) => {
    const open = vi.fn();
    moments.for(question, delay * 1000).subscribe(open);
    return open;
  };

  beforeEach(() => {
    vi.useFakeTimers();
    globals.currentUserSettingsVm = {};
    TestBed.configureTestingModule({ providers: [{ provide: Globals, useValue: globals }] });
    moments = TestBed.inject(FreeMoment);
    document.body.dispatchEvent(new KeyboardEvent('keydown', { bubbles: true }));
  });
  afterEach(() => vi.useRealTimers());

  it.each([
    ['typing', 'keydown'],
    ['scrolling with a finger', 'pointerdown'],
    ['reading by ear', 'selectionchange'],
  ])('waits for a pause in %s', (_, kind) => {
    const open = ask('push');
    for (let time = 0; time < 20; time++) {
      document.body.dispatchEvent(new Event(kind, { bubbles: true }));
      seconds(1);
    }
    expect(open).not.toHaveBeenCalled();
    seconds(5);
    expect(open).toHaveBeenCalledOnce();
  });

  it('waits for the last dialog, menu or tour to close', () => {
    const close = TestBed.inject(Layers).add({ isOpen: () => true, back: () => {} });
    const open = ask('push');
    seconds(60);
    expect(open).not.toHaveBeenCalled();
    close();
    seconds(1);
    expect(open).toHaveBeenCalledOnce();
  });

  it('waits until a page is left that is being filled in, such as a ballot or a payment', () => {
    const history = TestBed.inject(LayerHistory);
    history.pageQuestion = () => (answer) => answer(true);
    const open = ask('push');
    seconds(60);
    expect(open).not.toHaveBeenCalled();
    history.pageQuestion = () => null;
    seconds(1);
    expect(open).toHaveBeenCalledOnce();
  });

  it.each([
    ['a card number is typed into the frame of its provider', '<iframe></iframe>'],
    ['the cursor stands in a letter', '<div contenteditable="true" tabindex="0">Dear Zoe</div>'],
  ])('waits while %s', (_, markup) => {
    document.body.insertAdjacentHTML('beforeend', markup);
    const field = document.body.lastElementChild as HTMLElement;
    field.focus();
    const open = ask('push');
    seconds(60);
    expect(open).not.toHaveBeenCalled();
    field.remove();
    seconds(1);
    expect(open).toHaveBeenCalledOnce();
  });

  it('comes alone, once, and never after a sign-out', () => {
    const [push, rating, again] = [ask('push'), ask('rating'), ask('rating')];
    seconds(10);
    expect([push, rating, again].map(({ mock }) => mock.calls.length)).toEqual([1, 0, 0]);
    seconds(6);
    expect([push, rating, again].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 0]);
    const late = ask('push');
    globals.currentUserSettingsVm = null;
    seconds(10);
    globals.currentUserSettingsVm = {};
    seconds(60);
    expect(late).not.toHaveBeenCalled();
  });
});
