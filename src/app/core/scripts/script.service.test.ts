import { TestBed } from '@angular/core/testing';
import { ScriptService } from './script.service';

const scripts = () => [...document.querySelectorAll<HTMLScriptElement>('script[src*="stripe"]')];
const sheets = () => [...document.querySelectorAll<HTMLLinkElement>('link[href*="maps"]')];

describe('ScriptService', () => {
  let service: ScriptService;

  beforeEach(() => {
    document.head.replaceChildren();
    document.body.replaceChildren();
    service = TestBed.inject(ScriptService);
  });

  function outcome(...names: string[]): string[] {
    const heard: string[] = [];
    service.loadScripts(...names).subscribe({
      next: () => heard.push('loaded'),
      error: () => heard.push('failed'),
      complete: () => heard.push('done'),
    });
    return heard;
  }

  it('puts a library on the page once, however many ask for it, and tells all of them', () => {
    const [early, second] = [outcome('stripe', 'widgetsAll'), outcome('stripe')];
    expect(scripts()).toHaveLength(1);
    expect(early).toEqual([]);
    scripts()[0].dispatchEvent(new Event('load'));
    expect([early, second, outcome('stripe')]).toEqual(Array(3).fill(['loaded', 'done']));
    expect(scripts()).toHaveLength(1);
  });

  it('waits for nothing when nothing is named, or only parts of the program', () => {
    expect(outcome()).toEqual(['done']);
    expect(outcome('widgetsAll', 'widgetsCultureArEG')).toEqual(['loaded', 'done']);
  });

  it('fails when the library is out of reach, and tries again for the next caller', () => {
    const first = outcome('stripe');
    scripts()[0].dispatchEvent(new Event('error'));
    expect(first).toEqual(['failed']);
    outcome('stripe');
    expect(scripts()).toHaveLength(1);
  });

  it('gives up on a library that never answers', () => {
    vi.useFakeTimers();
    const waiting = outcome('stripe');
    vi.advanceTimersByTime(15_000);
    vi.useRealTimers();
    expect(waiting).toEqual(['failed']);
  });

  it('loads a style sheet with its library', () => {
    const heard = outcome('maps');
    sheets()[0].dispatchEvent(new Event('load'));
    expect(heard).toEqual(['loaded', 'done']);
  });
});
