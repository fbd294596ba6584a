import { TestBed } from '@angular/core/testing';
import { PlayedServer, playServer } from '../../testing/data-layer';
import { TranslateService } from '../../translate/translate.service';
import { NotificationsUtility, Toast } from '../../utilities/notifications.utility';
import { BaseApiService } from '../base-api.service';
import { JsonActionResult } from '../json-action-result';
import { RunningBackgroundTasksService } from './running-background-tasks.service';

class PlayedWorker extends EventTarget {
  static last: PlayedWorker;
  readonly messages: any[] = [];

  constructor(readonly script: string) {
    super();
    PlayedWorker.last = this;
  }

  postMessage(message: unknown): void {
    this.messages.push(structuredClone(message));
  }

  answer(taskId: string, result: Partial<JsonActionResult>): void {
    this.dispatchEvent(new MessageEvent('message', { data: { taskId, result } }));
  }
}

describe('background tasks', () => {
  let server: PlayedServer;
  let tasks: RunningBackgroundTasksService;
  let client: BaseApiService;
  let shown: string[];
  let cleared: unknown[];

  const deletePeople = (count: number) => {
    const request = client.createPostRequest('Delete', { count });
    request.backgroundTask = { condition: () => count > 50, message: 'member.deletingPeople' };
    const answers: JsonActionResult[] = [];
    client.dataService.post(request).subscribe((answer) => answers.push(answer));
    return answers;
  };

  beforeEach(() => {
    vi.stubGlobal('Worker', PlayedWorker);
    shown = [];
    cleared = [];
    vi.spyOn(NotificationsUtility.prototype, 'showMessage').mockImplementation((text, type, options) => {
      shown.push([type, options?.title, text, options?.closeLabel].filter((part) => part !== undefined).join('|'));
      return { toastId: shown.length } as Toast;
    });
    vi.spyOn(NotificationsUtility.prototype, 'clearNotification').mockImplementation(
      (toast) => void cleared.push(toast?.toastId),
    );
    server = playServer({ provide: TranslateService, useValue: { instant: (key: string) => key } });
    tasks = TestBed.inject(RunningBackgroundTasksService);
    client = new BaseApiService('Client', 'Core/Member');
  });

  afterEach(() => {
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  });

  it('sends a small task the usual way', () => {
    deletePeople(50);
    expect(server.requests('Delete')).toHaveLength(1);
    expect(tasks.$workerTasks.value).toEqual([]);
  });

  it('answers a long task at once, and each end takes away its own toast only', () => {
    const [first] = deletePeople(51);
    const [second] = deletePeople(52);
    const worker = PlayedWorker.last;
    expect(server.requests('Delete')).toHaveLength(0);
    expect(worker.messages[1]).toMatchObject({
      id: second.WebWorkerTaskId,
      method: 'POST',
      url: expect.stringContaining('https://api.verezezo.app/Core/Member/Delete?requestMark='),
      headers: { 'Content-Type': 'application/json' },
      body: { count: 52 },
    });

    worker.answer(second.WebWorkerTaskId!, { Type: 'success', Message: '' });
    expect(tasks.$workerTasks.value.map(({ id }) => id)).toEqual([first.WebWorkerTaskId]);
    worker.answer(first.WebWorkerTaskId!, { Type: 'error', Message: 'Not allowed' });
    expect(tasks.$workerTasks.value).toEqual([]);
    expect(cleared).toEqual([2, 1]);
    expect(shown).toEqual([
      'attention|common.inProgress|member.deletingPeople',
      'attention|common.inProgress|member.deletingPeople',
      'success||home.dismiss',
      'error|Not allowed|home.dismiss',
    ]);
  });

  it('reports every running task as failed when the worker cannot run, and gives the next task to a new one', () => {
    deletePeople(51);
    const broken = PlayedWorker.last;
    broken.dispatchEvent(new ErrorEvent('error', { message: 'not found' }));
    expect(tasks.$workerTasks.value).toEqual([]);
    expect(shown.at(-1)).toBe('error|common.requestFailed|home.dismiss');
    deletePeople(52);
    expect([broken.messages.length, PlayedWorker.last.messages[0].body]).toEqual([1, { count: 52 }]);
  });
});
