import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { AccountService } from '@app/core/api/account.service';
import { AuthService } from '@app/core/auth/auth.service';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { environment } from '@app/core/settings/environment';
import { Globals } from '@app/core/state/globals';
import { playServer } from '@app/core/testing/data-layer';
import { provideTexts } from '@app/core/translate/translation.module';
import { DonationComponent } from './donation.component';

const SITE = 'https://grace.example/';

it.each([
  [true, SITE, '', 'https://grace.example/Giving/7?stt=secret'],
  [true, SITE, 'https://grace.example/give?fund=2', 'https://grace.example/give?fund=2&stt=secret'],
  [true, SITE, `https://evil.example/?from=${SITE}`, `https://evil.example/?from=${SITE}`],
  [true, SITE, 'https://grace.example.evil.example/', 'https://grace.example.evil.example/'],
  [true, '', 'https://give.example/', 'https://give.example/'],
  [true, SITE, 'javascript:alert(1)', undefined],
  [false, SITE, '', '/Giving/7'],
  [false, SITE, 'https://grace.example/give', 'https://grace.example/give'],
])('phone app: %s, site "%s", link "%s": a signed-in giver is taken to %s', (isNative, FullDomainName, DonationLink, opened) => {
  Object.assign(environment, { isNative });
  const open = vi.fn();
  playServer(
    provideTexts(),
    { provide: Globals, useValue: { ApplicationSettings: { FullDomainName, DonationLink, GivingChurchServiceId: '7' } } },
    { provide: AuthService, useValue: { isLoggedIn: true } },
    { provide: AccountService, useValue: { getSingleTimeToken: () => of({ Type: 'success', ResultData: 'secret' }) } },
    { provide: PnNavigation, useValue: { navigateByUrl: open, openUrlInBrowser: open } },
  );
  TestBed.createComponent(DonationComponent).componentInstance.donate();
  expect(open.mock.lastCall?.[0]).toBe(opened);
});
