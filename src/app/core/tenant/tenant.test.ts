import { TestBed } from '@angular/core/testing';
import { ControlType } from '../enums/enums';
import { environment } from '../settings/environment';
import { settings } from '../settings/settings';
import { WINDOW } from '../settings/window';
import { ProfilingService } from './profiling.service';
import { sharedSite } from './shared-site';
import { TenantService } from './tenant.service';

const at = (hostname: string) => {
  TestBed.configureTestingModule({ providers: [{ provide: WINDOW, useValue: { location: { hostname } } }] });
  return TestBed.inject(TenantService);
};

it.each([
  ['gracee.verezezo.app', 'https://app.verezezo.app/'],
  ['verezezo.app', 'https://app.verezezo.app/'],
  ['gracee.localhost:4200', 'https://localhost:4200/'],
  ['grace.com', '/'],
  ['www.grace.com', '/'],
])('the home page of %s is %s', (host, home) => expect(sharedSite({ protocol: 'https:', host })).toBe(home));

describe('TenantService', () => {
  afterEach(() => {
    settings.tenants = {};
    Object.assign(environment, { isNative: false });
  });

  it.each([
    ['grace.verezezo.app', true],
    ['www.grace.com', true],
    ['grace.net.au', true],
    ['gracechurch.org', false],
    ['disgrace.com', false],
    ['grace.community', false],
  ])('takes %s for the church "grace": %s', (hostname, expected) => {
    expect(at(hostname).isInTenant('grace')).toBe(expected);
  });

  it.each([
    ['app.verezezo.app', true],
    ['stage.verezezo.app', true],
    ['localhost', true],
    ['my.app.com', false],
    ['grace.verezezo.app', false],
  ])('takes %s for the own web app: %s', (hostname, expected) => {
    expect(at(hostname).isVerezezoWeb).toBe(expected);
  });

  it('goes by the chosen church in the phone app, at every question anew', () => {
    Object.assign(environment, { isNative: true });
    const tenant = at('grace.verezezo.app');
    expect(tenant.isInTenant('grace')).toBe(false);
    localStorage.setItem('pn_clientId', '"grace"');
    expect([tenant.isInTenant('grace'), tenant.isInTenant('Grace')]).toEqual([true, false]);
  });

  it('gives a church what its lists in the settings name, and others nothing', () => {
    settings.tenants = { profile: ['grace'], streetChurchServiceMemberFieldId: ['grace'], allowsZeroMaxSeats: ['other'] };
    const tenant = at('grace.verezezo.app');
    const profiling = TestBed.inject(ProfilingService);
    expect(profiling.profile.profileFieldsToExclude).toEqual([ControlType.header, ControlType.Signature]);
    expect([profiling.streetChurchServiceMemberFieldId, tenant.allowsZeroMaxSeats]).toEqual([120, false]);
    settings.tenants = {};
    expect([profiling.profile.profileFieldsToExclude.length, profiling.streetChurchServiceMemberFieldId]).toEqual([3, 0]);
  });
});
