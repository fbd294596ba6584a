import { type AbstractType, InjectionToken } from '@angular/core';

/**
 * Says what a library's token gives in the whole program. A provider of the start would bring the library's code into every
 * first page; this runs with the code that uses it, and before anybody asks for the token. With `environment` each
 * area that loads by itself has its own.
 */
export function provideLate<Value>(
  token: InjectionToken<Value> | AbstractType<Value>,
  factory: () => Value,
  providedIn: 'root' | 'environment' = 'root',
): void {
  // The framework's own services use `environment`; its types leave it out.
  const { ɵprov } = new InjectionToken<Value>('', { providedIn: providedIn as 'root', factory });
  Object.assign(token, { ɵprov });
}
