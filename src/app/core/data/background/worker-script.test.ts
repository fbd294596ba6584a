import '../../../../../public/assets/js/web-workers/background.worker.js';

describe('the background worker', () => {
  afterEach(() => vi.unstubAllGlobals());

  it.each([
    ['a result record', () => Response.json({ Type: 'attention', Message: 'Two were skipped' }), 'attention', 'Two were skipped'],
    ['a refusal in JSON', () => Response.json({ title: 'Forbidden' }, { status: 403 }), 'error', 'Fetch: status 403'],
    ['a run-out token', () => Response.json({ Type: 'error', Message: '' }, { status: 401 }), 'error', 'Fetch: status 401'],
    ['an error page', () => new Response('<html>', { status: 500 }), 'error', expect.stringMatching(/^Fetch: /)],
    ['no answer', () => Promise.reject(new TypeError('offline')), 'error', 'Fetch: offline'],
  ])('passes on %s', async (_, answer, Type, Message) => {
    const call = vi.fn(async (_url: string, _options: RequestInit) => answer());
    const posted = vi.fn();
    vi.stubGlobal('fetch', call);
    vi.stubGlobal('postMessage', posted);
    const data = { id: 'task-1', method: 'POST', url: '/api/x', headers: { a: 'b' }, body: { ids: [1] } };
    await window.onmessage!(new MessageEvent('message', { data }));
    expect(call).toHaveBeenCalledWith('/api/x', { method: 'POST', headers: { a: 'b' }, body: '{"ids":[1]}' });
    expect(posted).toHaveBeenCalledWith({ taskId: 'task-1', result: expect.objectContaining({ Type, Message }) });
  });
});
