import { registerLocaleData } from '@angular/common';
import localeEu from '@angular/common/locales/eu';
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { provideTranslateService } from '@ngx-translate/core';
import { Globals } from '@app/core/state/globals';
import { PlayedServer, playServer } from '@app/core/testing/data-layer';
import { userSettings } from '@app/core/testing/records';
import { forgetUnfinishedTexts, hasUnfinishedField } from '../requests/unfinished-fields';
import { ComboBoxComponent } from './combo-box.component';
import { CustomBaseControl } from './custom-base-control';
import { DatePickerComponent } from './date-and-time/date-picker.component';
import { TimePickerComponent } from './date-and-time/time-picker.component';
import type { ItemsRequest } from './items-control';
import { MultiSelectComponent } from './multi-select.component';
import { NumericComponent } from './numeric/numeric.component';

const people = ['Amir', 'Mariam', 'Mark'].map((Value, at) => ({ Key: at, Value }));

@Component({
  imports: [
    ComboBoxComponent,
    DatePickerComponent,
    MultiSelectComponent,
    NumericComponent,
    ReactiveFormsModule,
    TimePickerComponent,
  ],
  template: `<form [formGroup]="form">
    @switch (kind) {
      @case ('combo box') {
        <pn-combobox
          #control
          controlName="field"
          [data]="items"
          [actionUrl]="address"
          [preventAddNewValue]="isClosedList"
          [(pnModel)]="model"
          (pnTextChange)="text = $event"
          (read)="questions.push($event)"
        />
      }
      @case ('given lists') {
        <pn-combobox #control [data]="items" />
        <pn-multiSelect [dataSource]="items" [pnModel]="model" />
      }
      @case ('date') {
        <pn-datePicker #control controlName="field" [min]="min" [max]="max" [(pnModel)]="model" (valueChange)="told($event)" />
      }
      @case ('time') {
        <pn-timePicker #control controlName="field" [min]="min" [(pnModel)]="model" (valueChange)="told($event)" />
      }
      @case ('multi-select') {
        <pn-multiSelect #control controlName="field" [dataSource]="items" [(pnModel)]="model" (read)="questions.push($event)" />
      }
      @case ('number') {
        <pn-numeric
          #control
          controlName="field"
          [isCurrency]="isCurrency"
          [min]="min"
          [max]="max"
          [meant]="meant"
          [(pnModel)]="model"
        />
      }
    }
  </form>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Page {
  readonly form = new FormGroup({ field: new FormControl<any>(null, Validators.required) });
  kind = '';
  model: any = null;
  text?: string;
  items: object[] | null = null;
  address?: string;
  isClosedList = false;
  isCurrency = false;
  min?: any;
  max?: any;
  meant = (typed: number) => typed;
  questions: ItemsRequest<any>[] = [];
  /** What the form held when the screen was told of the new value. */
  formThen: unknown;
  @ViewChild('control') control!: CustomBaseControl;

  told(_value: unknown): void {
    this.formThen = this.form.value.field;
  }
}

let fixture: ComponentFixture<Page>;
let page: Page;
let server: PlayedServer;

async function change(values: Partial<Page> = {}): Promise<void> {
  Object.assign(page, values);
  fixture.changeDetectorRef.markForCheck();
  fixture.detectChanges();
  await fixture.whenStable();
  fixture.detectChanges();
}

const box = () => fixture.nativeElement.querySelector('input') as HTMLInputElement;

/** As a person does: enters the box, types, and leaves it. */
async function type(text: string): Promise<void> {
  box().dispatchEvent(new Event('focus'));
  box().value = text;
  for (const event of ['input', 'change', 'blur']) box().dispatchEvent(new Event(event, { bubbles: true }));
  await change();
}

beforeEach(() => {
  registerLocaleData(localeEu);
  server = playServer(provideTranslateService());
  TestBed.inject(Globals).currentUserSettingsVm = userSettings({ DateStringFormat: 'dd/MM/yyyy', CurrencySymbol: '€' });
  fixture = TestBed.createComponent(Page);
  page = fixture.componentInstance;
});

describe('the combo box', () => {
  it.each([
    ['a name of the list', false, 'mariam', 1, 'Mariam', 'Mariam'],
    ['nobody from a closed list that is left', true, 'mariam', null, 'mariam', null],
    ['a new name', false, 'Marta', null, 'Marta', 'Marta'],
    ['a new name in a closed list', true, 'Marta', null, 'Marta', null],
  ])('takes %s', async (_, isClosedList, typed, value, text, inForm) => {
    await change({ kind: 'combo box', items: people, isClosedList, model: 2 });
    expect(box().value).toBe('Mark');
    await type(typed);
    expect([page.model, page.text, page.form.value.field, box().value]).toEqual([value, text, inForm, text]);
  });

  it('leaves two people of one name to be chosen from the list', async () => {
    await change({ kind: 'combo box', items: [...people, { ...people[0], Key: 9 }], isClosedList: true });
    await type(people[0].Value);
    expect([page.model, page.form.value.field, box().value]).toEqual([null, null, people[0].Value]);
  });

  it.each([
    ['Nur', 'Nurse Practitioner', false],
    ['Nurse', 'Nurse', false],
    ['Café', 'Café', false],
    ['chloe', 'chloe Lee', true],
    ["D'Andre", "D'Andre", true],
  ])('makes "%s" "%s": whole words may be a new name, and its accents are meant', async (typed, shown, isClosedList) => {
    const items = ['Nurse Practitioner', 'Cafeteria', 'Chloé Lee', 'DAndre Lee'].map((Value, Key) => ({ Key, Value }));
    await change({ kind: 'combo box', items, isClosedList });
    box().focus();
    box().value = typed;
    box().dispatchEvent(new InputEvent('input', { inputType: 'insertText' }));
    expect(box().value).toBe(shown);
  });

  it.each([
    ['Mar', ['Mariam', 'Mark', 'Mar']],
    ['Mark', ['Mariam', 'Mark']],
  ])('where "%s" may be a new person offers %j', async (typed, offered) => {
    await change({ kind: 'combo box' });
    vi.useFakeTimers();
    box().focus();
    box().value = typed;
    box().dispatchEvent(new InputEvent('input', { inputType: 'insertText' }));
    vi.advanceTimersByTime(300);
    vi.useRealTimers();
    page.questions[0].callBack(people.slice(1));
    await change();
    expect([...document.querySelectorAll('mat-option')].map((option) => option.textContent!.trim())).toEqual(offered);
  });

  it.each([
    ['another one was chosen with the mouse', () => document.querySelectorAll<HTMLElement>('mat-option')[2].click(), 2],
    ['the box was left', () => box().dispatchEvent(new Event('blur')), null],
  ])('gives Tab nobody who was marked before %s', async (_, turnAway, value) => {
    const press = async (key: string, keyCode: number) => {
      box().dispatchEvent(new KeyboardEvent('keydown', { key, keyCode, bubbles: true }));
      await change();
    };
    await change({ kind: 'combo box', items: people, isClosedList: true });
    for (const _time of ['opens', 'marks']) await press('ArrowDown', 40);
    expect(document.querySelector('.mat-mdc-option-active')?.textContent).toContain('Amir');
    turnAway();
    (page.control as ComboBoxComponent).close();
    await change();
    await press('Tab', 9);
    expect(page.model).toBe(value);
  });

  it('keeps whoever is chosen when their name is begun again', async () => {
    await change({ kind: 'combo box', items: people, isClosedList: true, model: 0 });
    box().focus();
    box().value = 'Am';
    box().dispatchEvent(new InputEvent('input', { inputType: 'insertText' }));
    box().dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', keyCode: 9 }));
    expect([page.model, box().value]).toEqual([0, 'Amir']);
  });

  it('asks a server address once a person pauses, and shows what it answers', async () => {
    await change({ kind: 'combo box', address: 'Core/Member/ListNames' });
    vi.useFakeTimers();
    for (const text of ['m', 'mar']) {
      box().value = text;
      box().dispatchEvent(new Event('input'));
    }
    vi.advanceTimersByTime(300);
    vi.useRealTimers();
    const request = server.request('Core/Member/ListNames');
    expect(request.request.urlWithParams).toMatch(/\?text=mar$/);
    request.flush(people.slice(1));
    await change();
    expect((page.control as ComboBoxComponent).listed).toEqual(people.slice(1));
  });

  it('shows the name of a value that only the screen knows, and no late answer to an older question', async () => {
    await change({ kind: 'combo box', model: 1 });
    await change({ model: 2 });
    const [first, second] = page.questions;
    second.callBack([people[2]]);
    first.callBack([people[1]]);
    await change();
    expect([first.text, page.questions.length, box().value]).toEqual([undefined, 2, 'Mark']);
  });

  it('hands a filled-in text to the form when the form is sent, but only while it is there', async () => {
    const send = () => fixture.nativeElement.querySelector('form').dispatchEvent(new Event('submit'));
    await change({ kind: 'combo box', items: people });
    const former = box();
    former.value = 'Marta';
    send();
    expect(page.form.value.field).toBe('Marta');
    await change({ kind: '' });
    former.value = 'Nobody';
    send();
    expect(page.form.value.field).toBe('Marta');
  });
});

describe('the date picker', () => {
  const day = (date: number) => new Date(2024, 2, date);

  it.each([
    ['5.3.24', day(5), '05/03/2024'],
    ['', null, ''],
    ['31/02/2024', day(12), '31/02/2024'],
    ['21/03/2024', day(12), '21/03/2024'],
  ])('typed "%s"', async (typed, value, shown) => {
    await change({ kind: 'date', model: day(12), max: day(20) });
    await type(typed);
    expect([page.model, box().value]).toEqual([value, shown]);
  });

  it('moves its date to a later minimum and tells the form first', async () => {
    await change({ kind: 'date', model: day(3), min: new Date(2024, 2, 3, 12) });
    expect(page.model).toEqual(day(3));
    await change({ min: new Date(2024, 2, 5, 12) });
    expect([page.model, page.formThen]).toEqual([day(5), day(5)]);
  });
});

it('takes a time as it is typed, and tells the form last', async () => {
  await change({ kind: 'time', min: new Date(2024, 0, 1, 9) });
  await type('8 am');
  expect(page.model).toBeNull();
  await type('830 pm');
  expect([box().value, page.formThen, page.form.value.field.getHours()]).toEqual(['08:30 PM', null, 20]);
});

it('gives back what was typed before a look at another window, unless the program has gone on meanwhile', async () => {
  const eightAm = new Date(2024, 2, 5, 8);
  await change({ kind: 'time', model: new Date(2024, 2, 5, 9) });
  const focus = vi.spyOn(document, 'hasFocus');
  const look = async (happens = () => Promise.resolve()) => {
    box().focus();
    focus.mockReturnValue(false);
    await type('8');
    box().dispatchEvent(new Event('blur'));
    expect(page.model).toEqual(eightAm);
    await happens();
    focus.mockReturnValue(true);
    box().dispatchEvent(new Event('focus'));
    await fixture.whenStable();
    return box().value;
  };
  expect(await look()).toBe('8');
  // Whoever goes on elsewhere finds what is saved.
  box().blur();
  await fixture.whenStable();
  expect([box().value, page.model]).toEqual(['08:00 AM', eightAm]);
  expect(await look(() => change({ model: new Date(2024, 2, 5, 10) }))).toBe('10:00 AM');
});

it('keeps the day of a time that is changed', async () => {
  await change({ kind: 'time', model: new Date(2024, 2, 5, 9) });
  await type('1030 am');
  expect(page.model).toEqual(new Date(2024, 2, 5, 10, 30));
});

it('shows what a typed number stands for, also when that is there already', async () => {
  await change({ kind: 'number', model: 1998, meant: (typed) => 1900 + typed });
  await type('98');
  expect([page.model, box().value]).toEqual([1998, '1998']);
});

it('steps an amount whose symbol ends in a point', async () => {
  TestBed.inject(Globals).currentUserSettingsVm = userSettings({ CurrencySymbol: 'kr.' });
  await change({ kind: 'number', isCurrency: true, model: 12 });
  fixture.nativeElement.querySelector('.spin button').click();
  expect(page.model).toBe(13);
});

it('offers nothing, and waits for nothing, once a given list is taken back', async () => {
  await change({ kind: 'given lists', items: people, model: [1] });
  await change({ items: null });
  const comboBox = page.control as ComboBoxComponent;
  comboBox.open();
  expect([comboBox.listed, fixture.nativeElement.querySelector('.tag')]).toEqual([[], null]);
});

it.each([
  ['1.234,5', true, 1234.5, 1234.5, '1.234,50 €'],
  ['1.234', true, 1234, 1234, '1.234,00 €'],
  ['1,234', true, 1234, 1234, '1.234,00 €'],
  ['1.234', false, 1234, 1234, '1234'],
  ['٢٥', false, 25, 25, '25'],
  ['0', false, 0, null, '0'],
  ['', false, null, null, ''],
  ['5000', false, 3000, 3000, '3000'],
])('takes the number "%s"', async (typed, isCurrency, value, inForm, shown) => {
  await change({ kind: 'number', isCurrency, model: 7, max: 3000 });
  await type(typed);
  expect([page.model, page.form.value.field, box().value]).toEqual([value, inForm, shown]);
});

it('keeps an amount that cannot be read, and what would save it waits, until another is typed or the screen is reset', async () => {
  await change({ kind: 'number', isCurrency: true, model: 125 });
  const state = () => [page.model, box().value, hasUnfinishedField()];
  await type('20 50/100');
  expect(state()).toEqual([125, '20 50/100', true]);
  forgetUnfinishedTexts();
  expect(state()).toEqual([125, '125,00 €', false]);
  await type('many');
  await type('20,50');
  expect(state()).toEqual([20.5, '20,50 €', false]);
});

it('replaces the old number by the one that is typed after the first press, and goes on with it after a look at another window', async () => {
  await change({ kind: 'number', isCurrency: true, model: 125 });
  const selected = () => box().value.slice(box().selectionStart!, box().selectionEnd!);
  const press = () => {
    box().setSelectionRange(1, 1);
    box().dispatchEvent(new MouseEvent('mouseup'));
    return selected();
  };
  box().focus();
  expect([press(), press()]).toEqual(['125', '']);
  const goOn = (typed: string, data: string) => {
    box().value = typed;
    for (const event of ['input', 'blur', 'focus']) box().dispatchEvent(new Event(event));
    expect(selected()).toBe('45');
    box().dispatchEvent(new InputEvent('beforeinput', { data, cancelable: true }));
    return box().value;
  };
  expect([goOn('45', ','), goOn('45,', '5')]).toEqual(['45,', '45,5']);
});

describe('the multi-select', () => {
  const tags = () => [...fixture.nativeElement.querySelectorAll('.tag')].map((tag: HTMLElement) => tag.textContent!.trim());
  const many = Array.from({ length: 12 }, (_, at) => ({ Key: at + 1, Value: `Person ${at + 1}` }));
  const open = () => (fixture.nativeElement.querySelector('.mat-mdc-select-trigger') as HTMLElement).click();
  const option = (text: string) =>
    [...document.querySelectorAll<HTMLElement>('mat-option:not([hidden])')].find(
      ({ textContent }) => textContent!.trim() === text,
    )!;

  it('keeps what was chosen under another filter, and counts more than eight', async () => {
    await change({ kind: 'multi-select', items: many, model: [1, 2, 3, 4, 5, 6, 7] });
    fixture.nativeElement.querySelector('mat-select').dispatchEvent(new Event('focusin', { bubbles: true }));
    open();
    await change();
    const filter = document.querySelector<HTMLInputElement>('pn-option-filter input')!;
    filter.value = '12';
    filter.dispatchEvent(new Event('input'));
    await change();
    option('Person 12').click();
    await change();
    expect([page.form.value.field, tags().length]).toEqual([[1, 2, 3, 4, 5, 6, 7, 12], 8]);
    await change({ model: many.map(({ Key }) => Key) });
    expect(tags()).toEqual(['common.itemsSelected']);
  });

  it('keeps a chosen value that this user may not choose', async () => {
    await change({ kind: 'multi-select', items: many.slice(0, 3), model: [40, 1, 41] });
    open();
    await change();
    for (const text of ['Person 1', 'Person 2']) option(text).click();
    await change();
    expect(page.model).toEqual([40, 41, 2]);
  });

  it('asks the screen for the names of what is chosen, and gives the form nothing for an empty choice', async () => {
    await change({ kind: 'multi-select', model: [2] });
    page.questions[0].callBack(many);
    await change();
    expect([page.questions[0].text, tags()]).toEqual(['', ['Person 2']]);
    (page.control as MultiSelectComponent).choose([]);
    expect([page.model, page.form.value.field]).toEqual([[], null]);
  });
});
