/*
 * Runs the service over an empty temporary folder, writes one file per case into it and checks
 * which caching header that file comes back with.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { RunningService } from '../start';
import { startForTest } from '../testing/client';

const client = mkdtempSync(join(tmpdir(), 'client-'));
let service: RunningService;

beforeAll(async () => void (service = await startForTest({ client })));
afterAll(async () => {
  await service.stop();
  rmSync(client, { recursive: true });
});

// What follows the dash in `herald` is six characters, not eight; `duotones` has eight, but in
// lower case and behind no chunk, main or runtime.
it.each([
  ['main-5QK2D3LZ.js', true],
  ['main-DX1-gBVg.js', true],
  ['main-herald.js', false],
  ['chunk-49D_dN4N.js', true],
  ['chunk--wN65Q4O.js', true],
  ['index.html', false],
  ['icons-duotones.json', false],
])('a browser may keep %s for good: %s', async (name, isKept) => {
  writeFileSync(join(client, name), '');
  const { headers } = await fetch(`${service.url}/${name}`);
  expect(headers.get('Cache-Control')).toBe(isKept ? 'public, max-age=31536000, immutable' : 'no-cache');
});
