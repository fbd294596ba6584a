import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { FormsModule, NgForm } from '@angular/forms';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { ControlType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { applicationSettings } from '@app/core/testing/records';
import { AttachmentService } from '../attachments/attachment.service';
import { Validators } from '../forms/validators';
import { bindingComponents, fieldBindingComponents } from './binding-components';
import { CustomFieldComponent } from './custom-field.component';
import type { FieldConfig } from './field-config';
import { InputFieldComponent } from './typed/input-field.component';

const COLORS = ['Red', 'Green', 'Blue'].map((Value, at) => ({ Key: at + 1, Value, DisplayOrder: 3 - at }));

@Component({
  imports: [CustomFieldComponent, FormsModule],
  template: `<form>
    @if (isShown) {
      <custom-field
        name="field"
        isForms
        [isView]="isView"
        [searchable]="searchable"
        [disabled]="isDisabled"
        [ngModel]="field"
        (ngModelChange)="reported = $event"
        (change)="changes.push($event)"
      />
    }
  </form>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Page {
  field!: FieldConfig;
  reported!: FieldConfig;
  changes: unknown[] = [];
  isShown = true;
  isView = false;
  searchable = false;
  isDisabled = false;
  @ViewChild(NgForm) form!: NgForm;
  @ViewChild(CustomFieldComponent) host!: CustomFieldComponent;
}

let fixture: ComponentFixture<Page>;
let page: Page;

async function change(values: Partial<Page>): Promise<void> {
  Object.assign(page, values);
  fixture.changeDetectorRef.markForCheck();
  fixture.detectChanges();
  await fixture.whenStable();
  fixture.detectChanges();
}

const open = (field: FieldConfig, values: Partial<Page> = {}) => change({ field, ...values });
const element = <Type extends HTMLElement>(selector: string) => fixture.nativeElement.querySelector(selector) as Type;

async function type(text: string, input = element<HTMLInputElement>('input')): Promise<void> {
  input.value = text;
  input.dispatchEvent(new Event('input', { bubbles: true }));
  input.dispatchEvent(new Event('change', { bubbles: true }));
  await change({});
}

beforeEach(() => {
  const registry = { provide: bindingComponents, useFactory: () => ({ ...fieldBindingComponents }) };
  const files = { provide: AttachmentService, useValue: { isClickable: () => true } };
  TestBed.configureTestingModule({ providers: [provideTranslateService(), files, registry] });
  TestBed.inject(Globals).ApplicationSettings = applicationSettings({
    DateStringFormat: 'dd/MM/yyyy',
    EnableMultiCountries: true,
  });
  fixture = TestBed.createComponent(Page);
  page = fixture.componentInstance;
});

describe('the form around a required field', () => {
  const required: FieldConfig = {
    ControlType: ControlType.TextField,
    Alias: 'School',
    validations: Validators.requiredValidators,
  };

  beforeEach(() => open({ ...required }));

  it('waits for its value and hears of it once', async () => {
    expect(page.form.valid).toBe(false);
    await type('Saint Mark');
    expect([page.form.valid, page.field.value, page.changes]).toEqual([true, 'Saint Mark', ['Saint Mark']]);
  });

  it.each<[string, Partial<Page>]>([
    ['only shown', { isView: true }],
    ['hidden by its condition', { isShown: false }],
    ['disabled', { isDisabled: true }],
    ['replaced by an optional one', { field: { ControlType: ControlType.TextArea } }],
  ])('is not held up by it while it is %s', async (_, values) => {
    await change(values);
    expect(page.form.invalid).toBe(false);
  });

  it('waits again when the field can be edited again', async () => {
    await change({ isView: true });
    await change({ isView: false });
    expect(page.form.valid).toBe(false);
  });
});

it('shows a value that the page writes, tells of it, and keeps what else the page writes', async () => {
  await open({ ControlType: ControlType.CheckboxGroup, MemberFieldListValues: COLORS });
  page.reported.value = [3];
  page.reported['IsHidden'] = true;
  await change({});
  const ticked = [...fixture.nativeElement.querySelectorAll('mat-checkbox')].map((box: HTMLElement) => [
    box.textContent!.trim(),
    box.querySelector('input')!.checked,
  ]);
  expect(ticked).toEqual([
    ['Blue', true],
    ['Green', false],
    ['Red', false],
  ]);
  expect([page.changes, page.field['IsHidden']]).toEqual([[[3]], true]);
});

it.each([
  ['the one key that a field held while it took a single choice', 3, [3, 1]],
  ['an option that the program doesn’t know yet', [9, 3], [3, 1, 9]],
])('keeps %s when another is ticked', async (_, value, kept) => {
  await open({ ControlType: ControlType.CheckboxGroup, MemberFieldListValues: COLORS, value });
  fixture.nativeElement.querySelectorAll('input')[2].click();
  expect(page.field.value).toEqual(kept);
});

it('asks for every part of a required name, and keeps the parts that the church does not show', async () => {
  await open({
    ControlType: ControlType.Name,
    validations: Validators.requiredValidators,
    value: { firstName: 'Mina', lastName: 'Adel', thirdName: 'Nabil' },
  });
  const [first] = fixture.nativeElement.querySelectorAll('input');
  await type(' ', first);
  expect([page.field.value, page.form.valid]).toEqual([null, false]);
  await type('Marina', first);
  expect(page.field.value).toEqual({ firstName: 'Marina', lastName: 'Adel', thirdName: 'Nabil' });
});

it('takes over the last letters of a name that are composed, as an accent on a Mac or a Chinese word', async () => {
  await open({ ControlType: ControlType.Name, value: { lastName: 'Silva' } });
  const input = element<HTMLInputElement>('input');
  input.dispatchEvent(new Event('compositionstart'));
  await type('José', input);
  input.dispatchEvent(new Event('compositionend'));
  expect(page.field.value).toEqual({ firstName: 'José', lastName: 'Silva' });
});

it('still asks for a required name whose parts were cleared', async () => {
  const parts = { firstName: null, lastName: null };
  await open({ ControlType: ControlType.Name, validations: Validators.requiredValidators, value: parts });
  expect(page.form.valid).toBe(false);
});

it.each([
  ['3', 3, true],
  [' ', null, true],
  ['2-3', null, false],
  ['3 or 4', null, false],
  ['1/2', null, false],
])('knows whether "%s" answers a question for a number', async (typed, value, isValid) => {
  await open({ ControlType: ControlType.Numbers });
  await type(typed);
  expect([page.field.value, page.form.valid]).toEqual([value, isValid]);
});

describe('read', () => {
  const { TextField, Numbers, Toggle, Select, CheckboxGroup, DateField, Name, FileUploader, Address } = ControlType;
  const address = { AddressLine: '<i>5</i> Nile St', AreaName: 'Maadi', CityName: 'Cairo', CountryName: 'Egypt', Floor: 3 };

  it.each<[string, number, unknown, string]>([
    ['a typed text as it was typed', TextField, '<img src=x onerror=alert(1)> & more', '<img src=x onerror=alert(1)> & more'],
    ['an empty text as dashes', TextField, '', 'ــــــــ'],
    ['0 as an answer', Numbers, 0, '0'],
    ['no as dashes', Toggle, false, 'ــــــــ'],
    ['a choice by its text', Select, 2, 'Green'],
    ['a choice that is gone as dashes', Select, 7, 'ــــــــ'],
    ['choices in the order of the list', CheckboxGroup, [3, 1], 'Red, Blue'],
    ['a date as the church writes it', DateField, '2024-03-05', '05/03/2024'],
    ['a name', Name, { firstName: 'Mina', lastName: 'Adel' }, 'Mina Adel'],
    ['a file by its name', FileUploader, { FileName: 'annual.report.pdf' }, 'annual.report.pdf'],
    ['an address in lines', Address, address, '<i>5</i> Nile St|Maadi, Cairo, Egypt|manageMemberFields.fields.Floor: 3'],
  ])('shows %s', async (_, type, value, text) => {
    const texts = TestBed.inject(TranslateService);
    texts.setTranslation('en', { common: { labelled: '{{label}}: {{value}}' } });
    texts.use('en');
    const MemberFieldListValues = [Select, CheckboxGroup].includes(type) ? COLORS : null;
    await open({ ControlType: type, Alias: 'Label', value, MemberFieldListValues }, { isView: true });
    const lines = [...fixture.nativeElement.querySelectorAll('pn-field-view p, pn-field-view button')];
    expect(lines.map((line: HTMLElement) => line.textContent!.trim()).join('|')).toBe(text);
  });
});

it('draws a control that has to be loaded, unless another one was asked for meanwhile', async () => {
  let loaded!: (type: typeof InputFieldComponent) => void;
  const load = () => new Promise<typeof InputFieldComponent>((resolve) => (loaded = resolve));
  Object.assign(TestBed.inject(bindingComponents), { [ControlType.Address]: { load } });
  const drawn = () => !!element('pn-input');
  await open({ ControlType: ControlType.Address, validations: Validators.requiredValidators });
  expect(page.form.valid).toBe(false);
  const late = loaded;
  await change({ isView: true });
  late(InputFieldComponent);
  await change({});
  expect(drawn()).toBe(false);
  await change({ isView: false });
  loaded(InputFieldComponent);
  await change({});
  expect([drawn(), page.form.valid]).toEqual([true, false]);
  await type('5 Nile St');
  expect(page.form.valid).toBe(true);
});

it.each([
  [ControlType.Select, 'PN-CHECKBOX'],
  [ControlType.Name, 'PN-INPUT'],
  [ControlType.DateField, 'PN-DATE-SEARCH'],
  [ControlType.Toggle, undefined],
  [ControlType.ComboBox, undefined],
])('searches a field of type %i by %s', async (type, tag) => {
  await open({ ControlType: type, MemberFieldListValues: COLORS }, { searchable: true });
  const drawn = () => fixture.nativeElement.querySelector('custom-field > div').firstElementChild?.tagName;
  await vi.waitFor(() => expect(drawn()).toBe(tag));
});
