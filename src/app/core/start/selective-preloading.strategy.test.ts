import { firstValueFrom, Observable, of, throwError } from 'rxjs';
import { SelectivePreloadingStrategy } from './selective-preloading.strategy';

it.each([
  ['loads a feature', {}, () => of('feature'), 'feature'],
  [
    'leaves a dialog for its first use',
    { data: { noPreload: true } },
    () => throwError(() => new Error('asked too early')),
    null,
  ],
  ['leaves a feature for later whose files cannot be had', {}, () => throwError(() => new TypeError('Failed to fetch')), null],
])('%s', async (_, route, load: () => Observable<unknown>, expected) => {
  vi.useFakeTimers();
  const preloaded = firstValueFrom(new SelectivePreloadingStrategy().preload(route, load));
  vi.runAllTimers();
  vi.useRealTimers();
  expect(await preloaded).toBe(expected);
});
