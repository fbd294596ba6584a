import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { MapService } from '@app/core/services/map.service';
import { Globals } from '@app/core/state/globals';
import { TenantService } from '@app/core/tenant/tenant.service';
import { PlayedServer, playServer, settle } from '@app/core/testing/data-layer';
import { FormModel } from '@app/shared/forms/form-model';
import { emptyMemberForm, MemberFormValue } from '../profile/member-form-value';
import { ProfileForm } from '../profile/profile-form';
import { emptyMemberVm } from '../records/empty-member';
import { MemberAddressComponent } from './member-address.component';

const places = (...names: string[]) => names.map((Value, at) => ({ Key: at + 1, Value }));
const globals = { memberAccess: false, ApplicationSettings: { EnableMultiCountries: true } };
const tenant = { forbidsNewAreaNames: true, relaxesAddressLine: false, hasFeature: () => false };
const rights = { isMemberFieldEnabled: () => true, canAddOrEditField: () => true };
const aroundIt = { idOf: (name: string) => name, markForCheck: () => {} };

describe('the address of a person', () => {
  let server: PlayedServer;
  let block: ComponentFixture<MemberAddressComponent>;
  const data = emptyMemberVm();
  let form: FormModel<MemberFormValue>;

  async function open(inputs: object = {}): Promise<void> {
    server = playServer(
      provideTranslateService(),
      FormModel,
      { provide: Globals, useValue: globals },
      { provide: TenantService, useValue: tenant },
      { provide: MemberSecurityService, useValue: rights },
      { provide: ProfileForm, useValue: aroundIt },
    );
    form = TestBed.inject<FormModel<MemberFormValue>>(FormModel);
    form.createForm(emptyMemberForm(), null, true);
    form.patchValue({ address: { ...emptyMemberForm().address, cityId: 1, lat: 30, lng: 31, geoFormattedAddress: 'Here' } });
    Object.assign(data, {
      Countries: [
        { Key: 6, Value: 'Egypt' },
        { Key: 7, Value: 'Kenya' },
      ],
      Cities: places('Nairobi'),
      Areas: places('Karen'),
    });
    block = TestBed.createComponent(MemberAddressComponent);
    for (const [name, value] of Object.entries({ memberForm: form, data, ...inputs })) block.componentRef.setInput(name, value);
    block.autoDetectChanges();
    await settle();
  }
  const address = () => form.value.address;
  const type = (name: string) => {
    const input = block.nativeElement.querySelector(`#${name}`);
    input.value = 'new';
    input.dispatchEvent(new Event('input'));
  };
  const pick = (name: string, key: number) =>
    block.debugElement.query((element) => element.attributes['formControlName'] === name).componentInstance.choose(key);

  afterEach(() => (globals.memberAccess = false));

  it.each([
    ['addressLine', false, null],
    ['addressLine', true, 30],
    ['zipCode', false, null],
    ['directions', false, 30],
    ['building', false, 30],
  ])('typing in %s (inside Egypt: %s) leaves the pin at %s', async (name, isInsideEgypt, lat) => {
    await open({ isInsideEgypt });
    type(name);
    expect(address()).toMatchObject({ [name]: 'new', lat });
  });

  it('without a pin yet, the map looks up the address that stands there when it is opened again', async () => {
    vi.spyOn(MapService.prototype, 'isAvailable', 'get').mockReturnValue(true);
    await open({ isInsideEgypt: true });
    form.patchValue({ address: { ...address(), lat: null } });
    const [written, map] = block.nativeElement.querySelectorAll('[mat-tab-link]');
    map.click();
    written.click();
    await settle();
    const drawnMaps = async () => (await block.getDeferBlocks()).length;
    expect(await drawnMaps()).toBe(1);
    type('addressLine');
    await settle();
    expect(await drawnMaps()).toBe(0);
  });

  it.each([
    [false, []],
    [true, places('Maadi')],
  ])('another country brings its first state, and cities for a member who may type none: %s', async (isMember, cities) => {
    globals.memberAccess = isMember;
    await open();
    pick('countryId', 7);
    const late = server.request('ListCities?countryId=7');
    pick('countryId', 6);
    server.request('ListCities?countryId=6').flush(places('Cairo', 'Giza'));
    expect([late.cancelled, data.Model.Address.CountryName, data.Model.Address.IsInsideEgypt]).toEqual([true, 'Egypt', true]);
    server.requests('ListAreas?cityId=1').forEach((request) => request.flush(places('Maadi')));
    expect([data.Cities.length, data.Areas]).toEqual([2, cities]);
    expect(data.Model.Address.Model).toMatchObject({ CityId: 1, AreaId: null, AreaName: '' });
    expect(address()).toMatchObject({ cityId: 1, areaIdOrName: '', lat: null });
  });
});
