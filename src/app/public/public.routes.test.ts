import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRouteSnapshot, provideRouter, Router } from '@angular/router';
import { provideEffects } from '@ngrx/effects';
import { provideStore } from '@ngrx/store';
import { AuthGuard } from '@app/core/guards/auth.guard';
import { AuthenticatedEventsGuard } from '@app/core/guards/authenticated-events.guard';
import { FamilyRegistrationGuard } from '@app/core/guards/family-registration.guard';
import { RegistrationGuard } from '@app/core/guards/registration.guard';
import { LanguageSwitcherResolver } from '@app/core/translate/language-switcher.resolver';
import { GuestGuard } from './guest/guest.guard';
import { PublicRoutes } from './public.routes';

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class SignedInPageComponent {}

const guards = [AuthGuard, AuthenticatedEventsGuard, FamilyRegistrationGuard, GuestGuard, RegistrationGuard];

describe('a public address', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideStore(),
        provideEffects(),
        provideRouter([...PublicRoutes, { path: '**', component: SignedInPageComponent }]),
        ...guards.map((provide) => ({ provide, useValue: { canActivate: () => true } })),
        { provide: LanguageSwitcherResolver, useValue: { resolve: () => null } },
      ],
    });
  });

  it.each([
    ['/Account/Login', 'Login', {}],
    ['/stmark/Account/Login', 'Login', { pnId: 'stmark' }],
    ['/Account/Register/42', 'Register/:id', { id: '42' }],
    ['/Register/7', ':pnId', { pnId: '7' }],
    ['/ar/Register/7', ':pnId', { lang: 'ar', pnId: '7' }],
    ['/events', '', {}],
    ['/events/x1', ':scheduleId', { scheduleId: 'x1' }],
    ['/stmark/guest', '', { pnId: 'stmark' }],
    ['/stmark/Account/Error/Exception', 'Error/Exception', { pnId: 'stmark' }],
    ['/public/articles/x1', 'articles/:id', { id: 'x1' }],
    ['/12/Account/ChangePassword', '**', {}],
    ['/12/Account/Users', '**', {}],
    ['/12/events', '**', {}],
    ['/12/Core/Dashboard', '**', {}],
  ])('%s opens "%s" with %o', async (address, path, params) => {
    const router = TestBed.inject(Router);
    expect(await router.navigateByUrl(address)).toBe(true);
    let page: ActivatedRouteSnapshot = router.routerState.snapshot.root;
    while (page.firstChild) page = page.firstChild;
    expect([page.routeConfig?.path, page.params]).toEqual([path, params]);
  });
});
