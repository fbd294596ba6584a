import { copyFileSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { demoFile, hostService } from '../../tools/test-service.mjs';

export interface RunningService {
  url: string;
  stop(): Promise<void>;
}

export interface DemoChurch {
  people: number;
  /** A day (its noon) or a local "YYYY-MM-DDTHH:mm". */
  today: string;
  timeZone?: string;
  /** The service sends null for whatever is empty. */
  sparse?: boolean;
}

/** A service of its own for one walk, on a free port, with a copy of the demo church; `client` is the folder of a build. */
export async function startService(client: string, church: DemoChurch): Promise<RunningService> {
  const folder = mkdtempSync(join(tmpdir(), 'verezezo-'));
  const data = join(folder, 'church.sqlite');
  copyFileSync(await demoFile(church), data);
  const { today, sparse, timeZone } = church;
  const service = await hostService({ data, today, client, sparse }, timeZone);
  return { url: service.url, stop: () => service.stop().then(() => rmSync(folder, { recursive: true })) };
}
