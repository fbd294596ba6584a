import { ApplicationRef, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { provideToastr } from 'ngx-toastr';
import { appInjector } from '../base/app-injector';
import type { JsonActionResult } from '../data/json-action-result';
import { TranslateService } from '../translate/translate.service';
import { NotificationsUtility } from './notifications.utility';

const notifications = new NotificationsUtility();
const page = window as { navigateByUrl?: unknown; openUrlInModal?: unknown };
const answer = (parts: Partial<JsonActionResult>) =>
  ({ Message: '', RedirectAction: null, OpenInModal: false, ...parts }) as JsonActionResult;

function toasts(): HTMLElement[] {
  TestBed.inject(ApplicationRef).tick();
  return [...document.querySelectorAll<HTMLElement>('pn-toast')];
}

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideToastr(), provideTranslateService()] });
  appInjector.use(TestBed.inject(Injector));
});

afterEach(() => {
  appInjector.use(undefined);
  delete page.navigateByUrl;
  delete page.openUrlInModal;
  localStorage.clear();
});

it.each([
  ['success', 'Saved', 'Saved', '/next'],
  ['error', '', undefined, '/next'],
  ['attention', 'Take care', 'Take care', undefined],
  ['modelStateError', 'Wrong fields', undefined, undefined],
] as const)('an answer of type %s shows its message and goes where it sends', (Type, Message, shown, opened) => {
  const router = { navigateByUrl: vi.fn() };
  notifications.showNotification(answer({ Type, Message, RedirectAction: '/next' }), router);
  expect(toasts()[0]?.textContent?.trim()).toBe(shown);
  expect(router.navigateByUrl.mock.calls[0]?.[0]).toBe(opened);
});

it.each([
  [{ status: 0 }, 'common.requestFailed'],
  ['The picture was not saved.', 'The picture was not saved.'],
])('tells of the failure %s with %s', (failure, shown) => {
  notifications.showNotification(failure);
  expect(toasts()[0]?.textContent?.trim()).toBe(shown);
});

it('opens a page as a dialog where the shell can, else as a page', () => {
  const [openUrlInModal, navigateByUrl] = [vi.fn(), vi.fn()];
  Object.assign(page, { openUrlInModal, navigateByUrl });
  const result = answer({ Type: 'success', RedirectAction: '/Core/Member/7', OpenInModal: true });
  notifications.showNotification(result);
  delete page.openUrlInModal;
  notifications.showNotification(result);
  expect([openUrlInModal.mock.calls, navigateByUrl.mock.calls]).toEqual([[['/Core/Member/7']], [['/Core/Member/7']]]);
});

it('shows what a person typed as text, in the direction of the language', () => {
  TestBed.inject(TranslateService).setLanguage('ar');
  notifications.showMessage('<img src=x onerror=alert(1)>', 'info', { title: '<b>Hi</b>' });
  const [toast] = toasts();
  expect(toast.querySelector('img, b')).toBeNull();
  expect(toast.dir).toBe('rtl');
});

it('one call lifts the block, however often it was put up', () => {
  notifications.blockUI();
  notifications.blockUI();
  notifications.unblockUI();
  expect(document.querySelector('.pn-block-ui')).toBeNull();
});

it('takes away one toast or all of them', async () => {
  const first = notifications.showMessage('one', 'info', { timeOut: 0 });
  notifications.showMessage('two', 'info', { timeOut: 0 });
  notifications.showMessage('three', 'info', { timeOut: 0 });
  notifications.clearNotification(first);
  await vi.waitFor(() => expect(toasts().map((toast) => toast.textContent?.trim())).toEqual(['three', 'two']));
  notifications.clearNotification();
  await vi.waitFor(() => expect(toasts()).toEqual([]));
});
