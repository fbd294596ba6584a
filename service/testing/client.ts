import { copyFileSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { inject } from 'vitest';
import { JsonActionResult } from '@app/core/data/json-action-result';
import { DEMO_PASSWORD } from '../demo/accounts';
import { RunningService, ServiceOptions, startService } from '../start';
import { TEST_CHURCH } from './prepare';

export type DemoUser = 'admin' | 'leader' | 'member';

/** Starts on a copy of the demo church that was built before the tests; another size, day or file gets a new one. */
export async function startForTest(options: Partial<ServiceOptions> = {}): Promise<RunningService> {
  const all = { port: 0, data: ':memory:', ...TEST_CHURCH, ...options };
  if (options.data || all.people !== TEST_CHURCH.people || all.today !== TEST_CHURCH.today) return startService(all);
  const folder = mkdtempSync(join(tmpdir(), 'verezezo-'));
  const data = join(folder, 'church.sqlite');
  copyFileSync(inject('demoFile'), data);
  const service = await startService({ ...all, data });
  return { ...service, stop: () => service.stop().then(() => rmSync(folder, { recursive: true, force: true })) };
}

/** Calls the service as a user or, without one, as a visitor. */
export class TestClient {
  /** The short code of the language that the user reads; English without it. */
  language = '';

  private constructor(
    private readonly service: RunningService,
    private readonly token = '',
  ) {}

  static visitor(service: RunningService): TestClient {
    return new TestClient(service);
  }

  static async signedIn(service: RunningService, user: DemoUser): Promise<TestClient> {
    const { ResultData } = await new TestClient(service).post('Account/Login', {
      UserName: `${user}@demo.church`,
      Password: DEMO_PASSWORD,
    });
    return TestClient.withToken(service, JSON.parse(ResultData.Token).access_token);
  }

  static withToken(service: RunningService, accessToken: string): TestClient {
    return new TestClient(service, accessToken);
  }

  /** The whole response; without a body it is a GET. */
  fetch(path: string, body?: unknown): Promise<Response> {
    return fetch(`${this.service.url}/api/${path}`, {
      method: body === undefined ? 'GET' : 'POST',
      redirect: 'manual',
      headers: {
        'Content-Type': 'application/json',
        'x-pn-lang': this.language,
        ...(this.token && { Authorization: `Bearer ${this.token}` }),
      },
      body: body === undefined ? undefined : JSON.stringify(body),
    });
  }

  /** Opens a stream of events; each call of the function that it gives waits for the next event. */
  async listen<Event = unknown>(path: string): Promise<() => Promise<Event>> {
    const reader = (await this.fetch(path)).body!.pipeThrough(new TextDecoderStream()).getReader();
    let unread = '';
    return async () => {
      for (;;) {
        const event = /^data: (.*)\n\n/m.exec(unread);
        if (event) {
          unread = unread.slice(event.index + event[0].length);
          return JSON.parse(event[1]);
        }
        const { value, done } = await reader.read();
        if (done) throw new Error(`The stream has ended: ${unread}`);
        unread += value;
      }
    };
  }

  /** Sends the record's members as form fields. */
  async postForm(path: string, fields: Record<string, unknown>): Promise<unknown> {
    const body = new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value)]));
    const headers = { Authorization: `Bearer ${this.token}` };
    return (await fetch(`${this.service.url}/api/${path}`, { method: 'POST', headers, body })).json();
  }

  async upload(path: string, name: string, content: BlobPart, fields: Record<string, unknown> = {}): Promise<JsonActionResult> {
    const body = new FormData();
    for (const [field, value] of Object.entries(fields)) body.append(field, String(value));
    body.append('files', new File([content], name));
    const headers = { Authorization: `Bearer ${this.token}` };
    return (await fetch(`${this.service.url}/api/${path}`, { method: 'POST', headers, body })).json();
  }

  async get<Answer = JsonActionResult<any>>(path: string): Promise<Answer> {
    return (await this.fetch(path)).json() as Promise<Answer>;
  }

  async post<Answer = JsonActionResult<any>>(path: string, body: unknown): Promise<Answer> {
    return (await this.fetch(path, body)).json() as Promise<Answer>;
  }
}
