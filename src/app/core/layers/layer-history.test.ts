import { APP_BASE_HREF, BrowserPlatformLocation, PlatformLocation } from '@angular/common';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { PreviousRouteService } from '../navigation/previous-route.service';
import { Layers, type LeaveQuestion } from './layers';
import { provideLayers } from './provide-layers';

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class Page {}

/** Longer than the history takes for a step, and for the second one that it makes by itself. */
const STEP = 100;
/** Waits in small portions, so that a halt of a busy machine takes only one of them. */
const pause = async (time: number) => {
  for (; time > 0; time -= 10) await new Promise((done) => setTimeout(done, 10));
};

describe('where Back leads', () => {
  let router: Router;
  let layers: Layers;
  let previous: PreviousRouteService;
  let open: Map<string, () => void>;
  let answer: ((leaves: boolean) => void) | undefined;

  const openLayer = (name: string) => {
    const close = () => {
      open.delete(name);
      remove();
    };
    const hasAddress = name === 'form';
    const question = (): LeaveQuestion | null => (hasAddress || name === 'typed' ? (given) => (answer = given) : null);
    const back = () => (name === 'typed' ? question()!((leaves) => leaves && close()) : close());
    open.set(name, close);
    const remove = layers.add({ isOpen: () => open.has(name), back, question, hasAddress });
  };
  /**
   * "/a" opens a page, and "/a!" opens it in place of the one before. "+menu" opens a layer, and "-menu" closes it without a step
   * back. "<" goes back and ">" forward. The layer "form" has an address.
   */
  const step = async (what: string) => {
    const name = what.slice(1).replace('!', '');
    if (what.startsWith('/')) await router.navigateByUrl(`/${name}`, { replaceUrl: what.endsWith('!') });
    else if (what.startsWith('+')) openLayer(name);
    else if (what.startsWith('-')) open.get(name)!();
    else if (what === 'yes' || what === 'no') answer!(what === 'yes');
    else if (what === 'goBack') previous.goBack();
    else
      for (const one of what) {
        history[one === '<' ? 'back' : 'forward']();
        await pause(10);
      }
    await pause(STEP);
  };

  beforeEach(async () => {
    open = new Map();
    history.pushState(null, '', '/');
    TestBed.configureTestingModule({
      providers: [
        provideLayers(),
        provideRouter([{ path: '**', component: Page }]),
        { provide: PlatformLocation, useClass: BrowserPlatformLocation },
        { provide: APP_BASE_HREF, useValue: '/' },
      ],
    });
    router = TestBed.inject(Router);
    layers = TestBed.inject(Layers);
    previous = TestBed.inject(PreviousRouteService);
    router.setUpLocationChangeListener();
    await router.navigateByUrl('/first', { replaceUrl: true });
  });

  it.each([
    ['to the page before', '/a /b <', '/a after /first'],
    ['nowhere from the first page', 'goBack', '/first after nothing'],
    ['nowhere from the first page, when another was left by Back', '/a <', '/first after nothing'],
    ['past a page whose place another took', '/a /b /c! <', '/a after /first'],
    ['to the page before, from its own button too', '/a /b goBack', '/a after /first'],
    ['forward again', '/a /b < >', '/b after /a'],
    ['to the page, out of what lies over it', '/a +menu <', '/a after /first'],
    ['out of one layer after the other', '/a +dialog +menu <', '/a under dialog after /first'],
    ['out of both, pressed twice at once', '/a +dialog +menu <<', '/a after /first'],
    ['past what has closed by itself', '/a +menu -menu <', '/first after nothing'],
    ['past what has closed by itself, also from the next page', '/a +menu -menu /b <', '/a after /first'],
    ['to the address that took the place of another after a menu was open', '/a +menu -menu /c! /b <', '/c after /first'],
    ['past that page, too', '/a +menu -menu /c! /b < <', '/first after nothing'],
    ['forward again past what has closed by itself', '/a +menu -menu /b < < > >', '/b after /a'],
    ['nowhere while a text would be lost', '/a +typed <', '/a under typed after /first'],
    ['nowhere after a no', '/a +typed < no', '/a under typed after /first'],
    ['on after a yes', '/a +typed < yes', '/a after /first'],
    ['on after a yes to a question that lay over it', '/a /b +form < +question -question -form yes', '/a after /first'],
    ['once, when a save led back before the yes', '/a /b +form < -form goBack yes', '/a after /first'],
  ])('%s: %s', async (_, steps, end) => {
    const go = vi.spyOn(history, 'go');
    for (const one of steps.split(' ')) await step(one);
    // `go(0)` would load the whole program again.
    expect(go).not.toHaveBeenCalledWith(0);
    const under = [...open.keys()].map((name) => ` under ${name}`);
    expect(`${router.url}${under.join('')} after ${previous.getPreviousUrl() || 'nothing'}`).toBe(end);
  });
});
