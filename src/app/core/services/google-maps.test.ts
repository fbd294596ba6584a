import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { ScriptService } from '../scripts/script.service';
import { GoogleMaps } from './google-maps';

it('asks for a lost library again, although the script that is there already calls nobody back any more', async () => {
  const importLibrary = vi.fn().mockRejectedValueOnce(new Error('lost')).mockResolvedValue({});
  vi.stubGlobal('google', { maps: { importLibrary } });
  let isCalledBack = false;
  const loadScript = () => {
    if (!isCalledBack) queueMicrotask(() => (window as unknown as { pnMapsReady(): void }).pnMapsReady());
    isCalledBack = true;
    return of(undefined);
  };
  TestBed.configureTestingModule({ providers: [{ provide: ScriptService, useValue: { loadScript } }] });
  const maps = TestBed.inject(GoogleMaps);
  Object.defineProperty(maps, 'key', { value: 'a key' });
  await expect(maps.load()).rejects.toThrow('lost');
  await expect(maps.load()).resolves.toBeUndefined();
});
