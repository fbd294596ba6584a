import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { provideTranslateService } from '@ngx-translate/core';
import { SelectComponent } from './select.component';

const listOf = (count: number) => Array.from({ length: count }, (_, at) => ({ Key: at + 1, Value: `Group ${at + 1}` }));

@Component({
  imports: [ReactiveFormsModule, SelectComponent],
  template: `<form [formGroup]="form">
    <pn-select
      formControlName="group"
      emptyMessage="No groups yet"
      [list]="list"
      [groupBy]="groupBy"
      (selectionChange)="told = $event"
    />
    <button>Save</button>
  </form>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Page {
  readonly form = new FormGroup({ group: new FormControl<any>(null, Validators.required) });
  list: object[] = listOf(3);
  groupBy?: string;
  told: unknown;
}

let fixture: ComponentFixture<Page>;
const query = <Type extends HTMLElement>(selector: string) => fixture.nativeElement.querySelector(selector) as Type;

async function change(values: Partial<Page> = {}): Promise<void> {
  Object.assign(fixture.componentInstance, values);
  fixture.changeDetectorRef.markForCheck();
  fixture.detectChanges();
  await fixture.whenStable();
  fixture.detectChanges();
}

async function open(): Promise<string[]> {
  query('mat-select').dispatchEvent(new Event('focusin', { bubbles: true }));
  query('.mat-mdc-select-trigger').click();
  await change();
  return rows();
}

const rows = () =>
  [...document.querySelectorAll('mat-option:not([hidden]), mat-optgroup:not(.unnamed) > .mat-mdc-optgroup-label')].map((row) =>
    row.textContent!.trim(),
  );

beforeEach(async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  fixture = TestBed.createComponent(Page);
  await change();
});

it.each([
  [0, '', ['No groups yet']],
  [1, '', ['Group 1', 'No groups yet']],
  [2, '', ['Group 1', 'Group 2']],
  [11, '11', ['Group 11']],
  [11, 'choir', ['common.noDataMessage']],
])('offers of %i options with the filter "%s"', async (count, filter, expected) => {
  await change({ list: listOf(count) });
  await open();
  const box = document.querySelector<HTMLInputElement>('pn-option-filter input');
  expect(!!box).toBe(count > 10);
  if (box) {
    box.value = filter;
    box.dispatchEvent(new Event('input'));
    await change();
  }
  expect(rows()).toEqual(expected);
});

it('heads groups that have a name', async () => {
  const names = ['Youth', null, 'Choir', 'null', 'Youth'];
  await change({ groupBy: '', list: names.map((Description, at) => ({ Key: at, Value: `${at}`, Description })) });
  expect(await open()).toEqual(['1', 'Choir', '2', '3', 'Youth', '0', '4']);
});

it('says that a choice is missing until the form starts anew, and takes no 5 for "5"', async () => {
  const { form } = fixture.componentInstance;
  query('button').click();
  await change();
  expect(query('mat-error').textContent).toBe('validationsMsg.required');
  (query('form') as HTMLFormElement).reset();
  await change();
  expect(query('mat-error')).toBeNull();
  form.setValue({ group: '2' });
  await change();
  expect(query('.mat-mdc-select-value-text')).toBeNull();
  form.setValue({ group: 2 });
  await change();
  expect(query('.mat-mdc-select-value-text').textContent!.trim()).toBe('Group 2');
});

it('takes a number of two equal digits that is typed into the closed list', async () => {
  await change({ list: listOf(12).map(({ Key }) => ({ Key, Value: String(Key) })) });
  const list = query('mat-select');
  list.dispatchEvent(new Event('focusin', { bubbles: true }));
  await change();
  for (const key of '11') list.dispatchEvent(new KeyboardEvent('keydown', { key }));
  await change();
  expect(fixture.componentInstance.form.value.group).toBe(11);
});

it('takes what is typed while the options are on their way, whatever the screen chooses by itself', async () => {
  await change({ list: [] });
  for (const key of 'group 2') query('mat-select').dispatchEvent(new KeyboardEvent('keydown', { key }));
  fixture.componentInstance.form.setValue({ group: 1 });
  await change({ list: listOf(3) });
  await vi.waitFor(() => expect(fixture.componentInstance.told).toBe(2));
});
