import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AutocompleteMultiselectComponent } from './autocomplete-multiselect.component';
import { AutocompleteSearchRequest } from './autocomplete-search-request';

const person = (Key: number | string) => ({ Key, Value: `Person ${Key}` });

describe('AutocompleteMultiselectComponent', () => {
  let fixture: ComponentFixture<AutocompleteMultiselectComponent>;
  let control: AutocompleteMultiselectComponent;
  let asked: AutocompleteSearchRequest[];
  let reported: number[];

  const type = (text: string) => {
    const box = fixture.nativeElement.querySelector('input') as HTMLInputElement;
    box.value = text;
    box.dispatchEvent(new Event('input'));
  };
  const chips = () => fixture.nativeElement.querySelectorAll('mat-chip').length as number;
  const redraw = () => {
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
  };

  beforeEach(() => {
    vi.useFakeTimers();
    asked = [];
    reported = [];
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    fixture = TestBed.createComponent(AutocompleteMultiselectComponent);
    control = fixture.componentInstance;
    control.get.subscribe((request) => asked.push(request));
    control.registerOnChange((items) => reported.push(items.length));
    fixture.detectChanges();
  });

  afterEach(() => vi.useRealTimers());

  it('searches once after a pause, and a late answer to an older search changes nothing', () => {
    type('a');
    type('an');
    vi.advanceTimersByTime(300);
    type('ann');
    vi.advanceTimersByTime(300);
    expect(asked.map((request) => request.txt)).toEqual(['an', 'ann']);
    asked[1].resolve.next([person(2)]);
    asked[0].resolve.next([person(1)]);
    expect(control.list).toEqual([person(2)]);
  });

  it('says that nobody was found, as long as a text stands there', () => {
    const shown = () => document.querySelectorAll('mat-option no-data-result').length;
    fixture.nativeElement.querySelector('input').focus();
    type('zz');
    vi.advanceTimersByTime(300);
    asked[0].resolve.next([]);
    redraw();
    expect(shown()).toBe(1);
    type('');
    vi.advanceTimersByTime(300);
    asked[1].resolve.next([]);
    redraw();
    expect(shown()).toBe(0);
  });

  it.each([
    ['person 1', ['Person 1 بيشوي', 'Person 12'], 1],
    ['person 1', ['Person 1', 'Person 1'], 0],
    ['person', ['Person 1'], 0],
  ])('takes the whole name "%s", typed and left, where only one of %j has it', (text, names, chosen) => {
    type(text);
    vi.advanceTimersByTime(300);
    asked[0].resolve.next(names.map((Value, Key) => ({ Key, Value })));
    expect([control.selectedList.length, fixture.nativeElement.querySelector('input').value]).toEqual([
      chosen,
      chosen ? '' : text,
    ]);
  });

  it('holds everyone once, shows eight and offers the others in a menu', () => {
    control.writeValue([1, 2, 3, 4, 5, 6, 7, 8].map(person));
    control.choose(person('5'));
    expect(reported).toEqual([]);
    control.choose(person(9));
    redraw();
    expect([chips(), fixture.nativeElement.querySelector('.others').textContent]).toEqual([8, '+1']);
    control.remove(person('9'));
    redraw();
    expect([chips(), fixture.nativeElement.querySelector('.others')]).toEqual([8, null]);
    expect(reported).toEqual([9, 8]);
  });

  it('lets nobody be removed while it is disabled', () => {
    control.writeValue([person(1)]);
    control.setDisabledState(true);
    control.remove(person(1));
    redraw();
    expect(chips()).toBe(1);
    expect(fixture.nativeElement.querySelector('button, input')).toBeNull();
  });
});
