/*
 * Checks which sign-up offer appears and where it leads, for combinations of church settings,
 * platform and sign-in state. Each row of the table holds the settings, a word for the place, the
 * expected texts and the expected target. The test puts that state into the shared objects and
 * faked services, draws the component, compares its texts, then clicks and compares the address.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { AuthService } from '@app/core/auth/auth.service';
import { Utility } from '@app/core/native/device-groups';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { environment } from '@app/core/settings/environment';
import { Globals } from '@app/core/state/globals';
import { playServer } from '@app/core/testing/data-layer';
import { applicationSettings } from '@app/core/testing/records';
import { provideTexts } from '@app/core/translate/translation.module';
import { CreateAccountBtnComponent } from './create-account-btn.component';

const church = { IsStandaloneEnabled: true };
const custom = { ...church, IsCustomRegistrationEnabled: true, IsNewRegistrationEnabled: true };
const existing = { ...church, IsExistingRegistrationEnabled: true };
const NEW_CHURCH = 'login.NewChurch login.SignUpNow';
const NEW_PERSON = 'login.NewUser login.signUpTenant';

describe('the way to sign up', () => {
  afterEach(() => {
    // The environment object is shared between rows and was changed by plain assignment, which
    // restoring the mocks doesn't undo.
    Object.assign(environment, { isNative: false });
    vi.restoreAllMocks();
  });

  it.each([
    ['a browser on the shared site', {}, '', NEW_CHURCH, '/Account/Register'],
    ['the phone app without a church', {}, 'android', '', ''],
    ['a church with its own form', custom, '', NEW_PERSON, '/fr/Register/7'],
    ['the same church in the app on Android', custom, 'android', NEW_PERSON, '/fr/Register/7'],
    ['the same church in the app on iOS', custom, 'ios', '', ''],
    ['a church that takes people it knows', existing, '', NEW_PERSON, '/Register/7'],
    ['a church that signs up nobody', church, '', '', ''],
    ['a signed-in user on the shared site', {}, 'signed in', NEW_PERSON, '/Register/7'],
  ])('%s', async (_, settings, where, texts, target) => {
    // One column carries two things: 'ios' and 'android' make the app native, while 'signed in'
    // and the empty text leave it a browser.
    Object.assign(environment, { isNative: ['ios', 'android'].includes(where) });
    vi.spyOn(Utility, 'isIOS', 'get').mockReturnValue(where === 'ios');
    const navigation = { navigateByUrl: vi.fn(async () => true) };
    playServer(
      provideTexts(),
      { provide: AuthService, useValue: { isLoggedIn: where === 'signed in' } },
      { provide: PnNavigation, useValue: navigation },
      { provide: ActivatedRoute, useValue: { snapshot: { params: { pnId: '7' } } } },
    );
    // Stored as JSON text, quotes included. The rows with a custom form expect it back as /fr.
    localStorage.setItem('language', '"fr"');
    TestBed.inject(Globals).ApplicationSettings = applicationSettings(settings);
    const part = TestBed.createComponent(CreateAccountBtnComponent);
    part.detectChanges();
    const element: HTMLElement = part.nativeElement;
    expect(Array.from(element.children, (child) => child.textContent?.trim()).join(' ')).toBe(texts);
    element.querySelector('button')?.click();
    await part.whenStable();
    // A link counts before a navigation. With neither link nor button nothing was called, so the
    // result is the empty text.
    expect(element.querySelector('a')?.getAttribute('href') ?? navigation.navigateByUrl.mock.lastCall?.at(0) ?? '').toBe(target);
  });
});
