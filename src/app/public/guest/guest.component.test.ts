/*
 * Checks which window messages make the guest page open something. Each row names the sender's
 * origin, the message and the address that should open, where undefined means none.
 */
import { TestBed } from '@angular/core/testing';
import { provideMockStore } from '@ngrx/store/testing';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { settings } from '@app/core/settings/settings';
import { playServer } from '@app/core/testing/data-layer';
import { provideTexts } from '@app/core/translate/translation.module';
import { GuestComponent } from './guest.component';

const FRIEND = 'https://www.grace.example';

it.each([
  [FRIEND, { type: 'LOGIN' }, '/Account/Login'],
  [FRIEND, { type: 'EXTERNAL', payload: { url: 'https://give.example/' } }, 'https://give.example/'],
  [FRIEND, { type: 'EXTERNAL', payload: { url: 'javascript:alert(1)' } }, undefined],
  [FRIEND, { type: 'EXTERNAL' }, undefined],
  [FRIEND, { type: 'LOGOUT' }, undefined],
  ['https://www.grace.example.evil.example', { type: 'LOGIN' }, undefined],
])('a message from %s that says %o opens %s', (origin, data, opened) => {
  // Just one origin is allowed, so the last row, whose host merely begins with the same text, has
  // to be refused.
  Object.assign(settings, { allowedMessageOrigins: [FRIEND] });
  // One mock stands in for both the window and the navigation, so a row needn't say which of them
  // is used.
  const open = vi.fn();
  vi.spyOn(window, 'open').mockImplementation(open);
  playServer(provideTexts(), provideMockStore({ initialState: { guest: { cards: [] } } }), {
    provide: PnNavigation,
    useValue: { navigateByUrl: open },
  });
  TestBed.createComponent(GuestComponent).detectChanges();
  window.dispatchEvent(new MessageEvent('message', { origin, data }));
  expect(open.mock.lastCall?.[0]).toBe(opened);
});
