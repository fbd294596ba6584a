import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { FormsModule, NgForm } from '@angular/forms';
import { provideTranslateService } from '@ngx-translate/core';
import { ControlType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { TenantService } from '@app/core/tenant/tenant.service';
import { PlayedServer, playServer, settle } from '@app/core/testing/data-layer';
import { applicationSettings } from '@app/core/testing/records';
import { CustomFieldComponent } from '@app/shared/custom-fields/custom-field.component';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { Validators } from '@app/shared/forms/validators';
import { emptyAddress } from './address.manager';
import { AddressConfiguration, AddressValue, emptyAddressConfiguration } from './address-value';

@Component({
  imports: [CustomFieldComponent, FormsModule],
  template: `<form><custom-field name="field" [ngModel]="field" (change)="reported = $event" /></form>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Page {
  field!: FieldConfig;
  reported: AddressValue | null | undefined;
  @ViewChild(NgForm) form!: NgForm;
  @ViewChild(CustomFieldComponent) host!: CustomFieldComponent;
}

const places = (...names: string[]) => names.map((Value, at) => ({ Key: at + 1, Value }));
const asked: Partial<AddressConfiguration> = {
  CountryList: [
    { Key: 6, Value: 'Egypt' },
    { Key: 7, Value: 'Kenya', IsDefault: true },
  ],
  CityList: places('Cairo', 'Giza'),
  AreaList: places('Maadi', 'Zamalek'),
  IsAddressLine1Enabled: true,
  IsCityEnabled: true,
  IsAreaEnabled: true,
  IsFlatEnabled: true,
};
const stored = {
  CountryId: 6,
  CityId: 1,
  CityName: 'Cairo',
  AreaId: 2,
  AreaName: 'Zamalek',
  AddressLine: '5 Nile Street',
  Latitude: 30.1,
};

describe('the address field', () => {
  const tenant = { forbidsNewAreaNames: false };
  let server: PlayedServer;
  let fixture: ComponentFixture<Page>;
  let page: Page;

  async function draw(): Promise<void> {
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
    await settle();
    fixture.detectChanges();
  }

  async function open(value: unknown, shown: Partial<AddressConfiguration> = {}, isRequired = false): Promise<void> {
    page.field = { ControlType: ControlType.Address, value, validations: isRequired ? Validators.requiredValidators : null };
    await draw();
    // The field's code is loaded when it is first needed.
    await vi.waitUntil(() => page.host.instanceComponent);
    await draw();
    server.answer('GetFormAddressConfigurations', { ...emptyAddressConfiguration(), ...asked, ...shown });
    await draw();
  }

  async function type(selector: string, text: string): Promise<void> {
    const input = fixture.nativeElement.querySelector(selector) as HTMLInputElement;
    input.focus();
    input.value = text;
    input.dispatchEvent(new Event('input', { bubbles: true }));
    await draw();
  }

  /** Picks as a person does, without the list's own panel. */
  async function pick(name: 'CountryId' | 'CityId' | 'AreaId', key: number): Promise<void> {
    const select = fixture.debugElement.query((element) => element.attributes['formControlName'] === name);
    select.componentInstance.choose(key);
    await draw();
  }

  beforeEach(() => {
    server = playServer(provideTranslateService(), { provide: TenantService, useValue: tenant });
    TestBed.inject(Globals).ApplicationSettings = applicationSettings({ EnableMultiCountries: true });
    fixture = TestBed.createComponent(Page);
    page = fixture.componentInstance;
  });
  afterEach(() => (tenant.forbidsNewAreaNames = false));

  it('keeps a stored address, reports it with what is typed, and asks for its parts once', async () => {
    await open(stored);
    expect(page.reported).toBeUndefined();
    await type('input', ' 6 Nile Street ');
    const { Latitude: _, ...kept } = stored;
    expect(page.reported).toEqual({ ...emptyAddress(), ...kept, AddressLine: '6 Nile Street', CountryName: 'Egypt' });
    expect(server.requests('GetFormAddressConfigurations')).toHaveLength(0);
  });

  it('takes over the last letter when it is composed, as an accent on a Mac', async () => {
    await open(stored);
    const input = fixture.nativeElement.querySelector('input') as HTMLInputElement;
    input.dispatchEvent(new Event('compositionstart'));
    await type('input', 'Rua José');
    input.dispatchEvent(new Event('compositionend', { bubbles: true }));
    expect(page.reported).toMatchObject({ AddressLine: 'Rua José' });
  });

  it('takes a typed city as a new name, and a listed one with its key', async () => {
    await open(stored);
    await type('input[role=combobox]', 'Maadi');
    expect(page.reported).toMatchObject({ AreaId: null, AreaName: 'Maadi' });
    document.querySelector<HTMLElement>('mat-option')!.click();
    await draw();
    expect(page.reported).toMatchObject({ AreaId: 1, AreaName: 'Maadi' });
  });

  it('Enter closes the open list of cities, and only the next one is for the form', async () => {
    await open(stored);
    await type('input[role=combobox]', 'Ma');
    const enter = () => {
      const press = new KeyboardEvent('keydown', { key: 'Enter', cancelable: true });
      fixture.nativeElement.querySelector('input[role=combobox]').dispatchEvent(press);
      return press.defaultPrevented;
    };
    expect([enter(), enter()]).toEqual([true, false]);
    expect(page.reported).toMatchObject({ AreaId: null, AreaName: 'Ma' });
  });

  it('after a change of country has neither state nor city, whatever the answer for an earlier choice says', async () => {
    await open(stored);
    await pick('CountryId', 6);
    const late = server.request('countryId=6');
    await pick('CountryId', 7);
    expect(late.cancelled).toBe(true);
    expect(page.reported).toMatchObject({ CountryId: 7, CityId: 0, AreaId: null });
    server.request('countryId=7').flush(places('Nairobi'));
    expect(page.reported).toMatchObject({ CountryId: 7, CountryName: 'Kenya', CityId: 0, CityName: '', AreaId: null });
    await pick('CityId', 1);
    server.request('cityId=1').flush([]);
    expect(page.reported).toMatchObject({ CityId: 1, CityName: 'Nairobi' });
  });

  it('a city that is typed while the states or the cities are on their way stays', async () => {
    await open(stored);
    await pick('CountryId', 7);
    await type('input[role=combobox]', 'Karen');
    server.request('countryId=7').flush(places('Nairobi', 'Kisumu'));
    await pick('CityId', 1);
    server.request('cityId=1').flush(places('Westlands'));
    expect(page.reported).toMatchObject({ CityName: 'Nairobi', AreaName: 'Karen' });
    await pick('CityId', 2);
    expect(page.reported).toMatchObject({ CityName: 'Kisumu', AreaName: null });
    await type('input[role=combobox]', 'Dunga');
    server.request('cityId=2').flush(places('Milimani'));
    expect(page.reported).toMatchObject({ CityName: 'Kisumu', AreaName: 'Dunga' });
  });

  it('a required address needs every part that the church asks for, a state of 0 being none', async () => {
    await open(null, {}, true);
    await type('input', '5 Nile Street');
    expect([page.reported, page.form.valid]).toEqual([null, false]);
    await pick('CityId', 1);
    server.request('cityId=1').flush([]);
    await type('input[role=combobox]', 'Maadi');
    // The apartment is asked for, but only an address in Egypt must have one.
    expect(page.reported).toMatchObject({ CountryId: 7, CountryName: 'Kenya', CityId: 1, AreaName: 'Maadi' });
    await pick('CountryId', 6);
    server.request('countryId=6').flush(places('Cairo'));
    expect(page.reported).toBeNull();
  });

  it('names a city from a closed list by the list', async () => {
    tenant.forbidsNewAreaNames = true;
    await open(stored);
    await pick('AreaId', 1);
    expect(page.reported).toMatchObject({ AreaId: 1, AreaName: 'Maadi' });
  });
});
