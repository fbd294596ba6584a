import { spawn } from 'node:child_process';
import { createInterface } from 'node:readline';

export interface RunningService {
  url: string;
  stop(): void;
}

/** A service of its own for one test: the demo church in memory, on a free port. */
export async function startService(...args: string[]): Promise<RunningService> {
  const client = process.env['CLIENT'] ?? 'dist-dev';
  const child = spawn('tsx', ['service/main.ts', '--memory', '--port', '0', '--static', client, ...args], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const port = await new Promise<number>((resolve, reject) => {
    child.on('close', () => reject(new Error('The local service did not start.')));
    createInterface(child.stdout).on('line', (line) => {
      if (line.startsWith('{')) resolve(JSON.parse(line).port);
    });
  });
  return { url: `http://127.0.0.1:${port}`, stop: () => void child.kill() };
}
