import { createEnvironmentInjector, DestroyRef, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { defer, of, Subject, switchMap, throwError } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import { RequestFailure } from '@app/core/data/failures';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { Layers } from '@app/core/layers/layers';
import { Globals } from '@app/core/state/globals';
import { PlayedServer, playServer } from '@app/core/testing/data-layer';
import { userSettings } from '@app/core/testing/records';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { DialogService } from '../dialogs/dialog.service';
import { questionOfTypedText } from '../guards/typed-text';
import { LostAnswers } from './lost-answers';
import { ARE_YOU_SURE, type SaveOptions, ScreenRequests } from './screen-requests';

const answer = (Type: JsonActionResult['Type'], ResultData: unknown = null) => ({ Type, ResultData }) as JsonActionResult;

describe("a screen's requests", () => {
  let requests: ScreenRequests;
  let request: Subject<JsonActionResult>;
  let closeScreen: () => void;
  let reply: (isConfirmed?: boolean) => void;
  const [accepted, notSaved] = [vi.fn(), vi.fn()];
  const toasts = () => vi.mocked(NotificationsUtility.prototype.showMessage).mock.calls.map(([text]) => text);

  beforeEach(() => {
    vi.clearAllMocks();
    vi.spyOn(NotificationsUtility.prototype, 'showMessage').mockReturnValue(undefined);
    const openDefaultConfirmMsg = (_: unknown, onResult: typeof reply) => (reply = onResult);
    playServer({ provide: DialogService, useValue: { openDefaultConfirmMsg } }, provideTranslateService());
    const screen = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    closeScreen = () => screen.destroy();
    requests = new ScreenRequests(screen.get(DestroyRef));
    request = new Subject();
  });

  it.each<[string, () => void, number[]]>([
    ['success', () => request.next(answer('success')), [1, 0, 0]],
    ['attention', () => request.next(answer('attention')), [0, 1, 0]],
    ['a refusal', () => request.next(answer('error')), [0, 1, 0]],
    ['wrong fields', () => request.next(answer('modelStateError', ['Too long'])), [0, 1, 1]],
    ['no answer', () => request.error('Gone'), [0, 1, 1]],
    ['an end without an answer', () => request.complete(), [0, 0, 0]],
  ])('a save is released after %s, and goes on only when accepted', (_, end, calls) => {
    requests.save(request, accepted, { notSaved });
    expect(requests.isSaving).toBe(true);
    end();
    expect(requests.isSaving).toBe(false);
    expect([accepted.mock.calls.length, notSaved.mock.calls.length, toasts().length]).toEqual(calls);
  });

  it('hands wrong fields to a form that shows them itself', () => {
    const fieldErrors = vi.fn();
    requests.save(request, accepted, { fieldErrors });
    request.next(answer('modelStateError', ['Too long']));
    expect([fieldErrors.mock.lastCall, toasts()]).toEqual([[['Too long']], []]);
  });

  it('drops a second press, but sends what runs alongside and what follows from an accepted save', () => {
    const [second, alongside, following] = [1, 2, 3].map(() => new Subject<JsonActionResult>());
    requests.save(request, () => requests.save(following));
    requests.save(second);
    request.next(answer('success'));
    requests.save(alongside, accepted, { alongside: true });
    expect([second.observed, following.observed, alongside.observed]).toEqual([false, true, true]);
  });

  it('stores nothing from a dialog whose record is still on its way', () => {
    const record = new Subject<string>();
    requests.loadRecord(record, () => {});
    requests.save(request);
    expect(request.observed).toBe(false);
    record.next('Building Fund');
    requests.save(request);
    expect(request.observed).toBe(true);
  });

  const openDialog = () => {
    const dialog = document.body.appendChild(document.createElement('mat-dialog-container'));
    dialog.innerHTML = '<pn-load-failure></pn-load-failure><form><input class="ng-dirty" /></form>';
    TestBed.inject(Layers).add({ element: dialog, isDialog: true, isOpen: () => dialog.isConnected, back: () => {} });
    dialog.querySelector('input')!.dispatchEvent(new Event('input', { bubbles: true }));
    return dialog;
  };

  it('takes the text in a dialog for stored only when the save began there, and not in the one above', () => {
    requests.save(request);
    const lower = openDialog();
    request.next(answer('success'));
    expect(questionOfTypedText(lower)).not.toBeNull();
    const ofLower = new Subject<JsonActionResult>();
    requests.save(ofLower);
    const upper = openDialog();
    ofLower.next(answer('success'));
    expect([questionOfTypedText(lower), questionOfTypedText(upper)]).toEqual([null, expect.any(Function)]);
    for (const dialog of [lower, upper]) dialog.remove();
  });

  const saidIn = (dialog: Element) => TestBed.inject(LostAnswers).saves.get(dialog.querySelector('pn-load-failure')!);

  it.each([
    ['what a form reads before it saves', true, 'Stored', undefined],
    ['a change', true, 'Save', 'common.mayBeSaved'],
    ["a visitor's change, who can't look", false, 'Save', 'common.requestFailed'],
  ])('after the loss of %s a dialog says only what is true', async (_, isSignedIn, lost, text) => {
    vi.useFakeTimers();
    TestBed.inject(Globals).currentUserSettingsVm = isSignedIn ? userSettings({}) : null;
    const dialog = openDialog();
    const client = new BaseApiService('Client', 'Core/Member');
    const save = () => client.dataService.post(client.createPostRequest('Save', {}));
    requests.save(client.dataService.get(client.createGetAllRequest('Stored')).pipe(switchMap(save)));
    const server = new PlayedServer();
    if (lost === 'Save') server.answer('Stored');
    server.request(lost).error(new ProgressEvent('error'));
    // A request that only reads is sent twice.
    await vi.runOnlyPendingTimersAsync();
    for (const again of server.requests(lost)) again.error(new ProgressEvent('error'));
    expect([saidIn(dialog), requests.isSaving]).toEqual([text, false]);
    dialog.remove();
    vi.useRealTimers();
  });

  it.each<[string, number, SaveOptions, string | undefined]>([
    ['no answer', 0, {}, 'common.mayBeSaved'],
    ['no answer of the service itself', 504, {}, 'common.mayBeSaved'],
    ['no answer to what stores nothing', 0, { unanswered: 'common.requestFailed' }, 'common.requestFailed'],
    ['no answer to a switch', 0, { alongside: true }, undefined],
    ['a refusal', 404, {}, undefined],
  ])('after %s a dialog says so until a save from there is accepted', (_, status, options, text) => {
    const dialog = openDialog();
    const said = () => saidIn(dialog);
    TestBed.inject(Globals).currentUserSettingsVm = userSettings({});
    requests.save(request, accepted, options);
    const above = openDialog();
    request.error(new RequestFailure(`${status} - `, status, false));
    expect(said()).toBe(text);
    above.remove();
    requests.save(of(answer('error')));
    // The notice that asks the person to try again goes, since they have done so.
    expect(said()).toBe(text === 'common.requestFailed' ? undefined : text);
    requests.save(of(answer('success')));
    expect(said()).toBeUndefined();
    dialog.remove();
  });

  it('stays busy until the page is left that an accepted save leads away from', async () => {
    let left!: () => void;
    requests.save(request, () => new Promise<void>((leave) => (left = leave)));
    request.next(answer('success'));
    expect(requests.isSaving).toBe(true);
    left();
    await vi.waitFor(() => expect(requests.isSaving).toBe(false));
  });

  it('asks again for what the page could not load, with the screen and no longer, and for nothing else', () => {
    const loads = TestBed.inject(LostAnswers);
    const notice = document.body.appendChild(document.createElement('pn-load-failure'));
    const tries = { load: 0, ask: 0 };
    const noAnswer = (kind: keyof typeof tries) => defer(() => (tries[kind]++, throwError(() => new RequestFailure('0 - ', 0))));
    requests.ask(noAnswer('ask'), accepted);
    expect(loads.missingIn(notice)).toBeNull();
    requests.load(noAnswer('load'), accepted);
    expect(loads.missingIn(notice)).toEqual({ isTrying: false, isWhole: false });
    window.dispatchEvent(new Event('online'));
    expect(tries).toEqual({ load: 2, ask: 1 });
    closeScreen();
    loads.tryAgain();
    expect([tries.load, loads.missingIn(notice)]).toEqual([2, null]);
    notice.remove();
  });

  it('looks for the lost connection less and less often, and loads as soon as it is there', async () => {
    vi.useFakeTimers();
    const looks: number[] = [];
    let isReachable = false;
    vi.spyOn(window, 'fetch').mockImplementation(() => {
      looks.push(Math.round(performance.now() / 1000));
      return isReachable ? Promise.resolve(new Response()) : Promise.reject(new TypeError('Failed to fetch'));
    });
    const notice = document.body.appendChild(document.createElement('pn-load-failure'));
    const start = Math.round(performance.now() / 1000);
    requests.load(
      defer(() => (isReachable ? [1] : throwError(() => new RequestFailure('0 - ', 0)))),
      accepted,
    );
    await vi.advanceTimersByTimeAsync(200_000);
    expect(looks.map((time) => time - start)).toEqual([5, 15, 35, 75, 135, 195]);
    isReachable = true;
    await vi.advanceTimersByTimeAsync(60_000);
    expect(accepted).toHaveBeenCalledOnce();
    vi.useRealTimers();
    notice.remove();
  });

  it('stops loading with its screen, and lets a save end without going on', () => {
    const loading = new Subject();
    requests.load(loading, accepted);
    requests.save(request, accepted);
    closeScreen();
    expect([loading.observed, request.observed]).toEqual([false, true]);
    request.next(answer('success'));
    expect(accepted).not.toHaveBeenCalled();
  });

  it.each([true, false, undefined])('sends only after a yes: %s', (isConfirmed) => {
    requests.confirmAndSave(ARE_YOU_SURE, () => request);
    reply(isConfirmed);
    expect(request.observed).toBe(!!isConfirmed);
  });
});
