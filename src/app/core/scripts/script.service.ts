import { DOCUMENT, inject, Injectable } from '@angular/core';
import { defaultIfEmpty, EMPTY, first, forkJoin, map, Observable, ReplaySubject, timeout } from 'rxjs';
import { environment } from '../settings/environment';
import { scriptLibraries, ScriptLibrary } from './script-libraries';

/** A library that has not arrived after this time counts as failed. */
const TIME_LIMIT = 15_000;

/** Puts outside scripts and late style sheets on the page: by name, on first use, once. */
@Injectable({ providedIn: 'root' })
export class ScriptService {
  private readonly document = inject(DOCUMENT);
  private readonly signals = new Map<string, Observable<void>>();

  /** Emits when all the libraries are there and fails when one of them can't be had. */
  loadScripts(...names: string[]): Observable<void> {
    return forkJoin(names.map((name) => this.loadLibrary(name))).pipe(map(() => undefined));
  }

  loadLibrary(name: string): Observable<void> {
    const { js, css } = libraryOf(name);
    const parts = [js ? this.loadScript(name) : EMPTY, css ? this.loadCssFile(name) : EMPTY];
    return forkJoin(parts.map((part) => part.pipe(defaultIfEmpty(undefined)))).pipe(map(() => undefined));
  }

  /** The first call for a library decides where it stands and what its address carries. */
  loadScript(name: string, inHead = false, extraQuery = ''): Observable<void> {
    const { js, id } = libraryOf(name);
    if (!js) return this.loadLibrary(name);
    return this.once(name, () => {
      const script = this.document.createElement('script');
      script.async = true;
      script.id = id ?? '';
      script.src = addressOf(js + extraQuery);
      (inHead ? this.document.head : this.document.body).append(script);
      return script;
    });
  }

  loadCssFile(name: string): Observable<void> {
    const { css } = libraryOf(name);
    if (!css) return this.loadLibrary(name);
    return this.once(css, () => {
      const link = this.document.createElement('link');
      link.rel = 'stylesheet';
      link.href = addressOf(css);
      this.document.head.insertBefore(link, this.document.getElementById('apple-touch-icon'));
      return link;
    });
  }

  loadCssFiles(...names: string[]): Observable<void> {
    return forkJoin(names.map((name) => this.loadCssFile(name))).pipe(map(() => undefined));
  }

  private once(key: string, add: () => HTMLElement): Observable<void> {
    const known = this.signals.get(key);
    if (known) return known;
    const signal = new ReplaySubject<void>(1);
    const loaded = signal.pipe(first(), timeout(TIME_LIMIT));
    this.signals.set(key, loaded);
    const element = add();
    element.onload = () => signal.next();
    element.onerror = () => {
      // The next caller tries again: the connection may be back.
      this.signals.delete(key);
      element.remove();
      signal.error(new Error(`The library ${key.split('?')[0]} could not be loaded.`));
    };
    return loaded;
  }
}

function libraryOf(name: string): ScriptLibrary {
  const library = scriptLibraries[name];
  if (!library) throw new Error(`There is no library named ${name}.`);
  return library;
}

function addressOf(address: string): string {
  return /^https?:/.test(address) ? address : environment.rootFilesPath + address;
}
