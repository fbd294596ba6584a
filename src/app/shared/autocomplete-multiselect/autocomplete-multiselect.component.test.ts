/*
 * Checks which people the multiselect takes from typed text, how it shows many of them, and what
 * being disabled forbids. The test plays the page around the control: it collects the requests for
 * suggestions in `asked`, answers them through `resolve`, and notes in `reported` how many people
 * each reported change holds. Fake timers decide when a request goes out, so an answer can come
 * before or after a key press.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AutocompleteMultiselectComponent } from './autocomplete-multiselect.component';
import { AutocompleteSearchRequest } from './autocomplete-search-request';

/**
 * The key may be a number or text, so the tests can name one person both ways, as 5 and '5'.
 */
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
    // The tests also call the control directly, which raises no event that would mark its view for
    // a redraw.
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
  };

  beforeEach(() => {
    // Comes before the component is made, so that the timers it starts are fake ones too.
    vi.useFakeTimers();
    asked = [];
    reported = [];
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    fixture = TestBed.createComponent(AutocompleteMultiselectComponent);
    control = fixture.componentInstance;
    control.get.subscribe((request) => asked.push(request));
    // Stands in for the form: it hears of changes made in the control, but not of values written
    // to it.
    control.registerOnChange((items) => reported.push(items.length));
    fixture.detectChanges();
  });

  afterEach(() => vi.useRealTimers());

  /** Types it, with the list's answer there or not, and leaves the box with the key. */
  const typeAndPress = (text: string, key: string, people: object[], isLate: boolean) => {
    const box = fixture.nativeElement.querySelector('input') as HTMLInputElement;
    const press = () => box.dispatchEvent(new KeyboardEvent('keydown', { key, cancelable: true }));
    type(text);
    // The late case: the key is pressed while the answer is still out, so the control has to
    // remember it until the people arrive.
    if (isLate) press();
    // The request must have gone out within these 300 ms, or `asked[0]` below is undefined.
    vi.advanceTimersByTime(300);
    asked[0].resolve.next(people);
    if (!isLate) press();
    // Sent by hand, since a made-up Tab event doesn't move the focus.
    box.dispatchEvent(new Event('blur'));
    redraw();
    return [chips(), box.value];
  };

  it.each([
    ['the whole name', 'person 1', ['Person 1', 'Nobody'], 1],
    ['a name that several have', 'person 1', ['Person 1', 'Person 1'], 0],
    ['a name with which another begins', 'person 1', ['Person 1', 'Person 12'], 0],
    ['a beginning', 'pers', ['Person 1'], 0],
    ['what only stands inside', 'son 1', ['Person 1'], 0],
  ])('Enter or Tab takes %s, "%s" of %j: %i', (_, text, names, count) => {
    // The index becomes the key, so two entries named 'Person 1' are different people, with the
    // keys 0 and 1, and the name alone can't decide between them.
    const people = names.map((Value, Key) => ({ Key, Value }));
    for (const key of ['Enter', 'Tab']) {
      for (const isLate of [false, true]) {
        // A match gives one chip and an empty box, [1, '']; otherwise the text stays, as in [0,
        // 'pers'].
        expect(typeAndPress(text, key, people, isLate)).toEqual([count, count ? '' : text]);
        // The four rounds, two keys by two timings, share one component. `asked[0]` has to be the
        // next round's request, and a person taken in this round must not be counted again.
        asked.length = 0;
        control.writeValue([]);
      }
    }
  });

  it('takes nobody when the box is left by a press', () => {
    // The name fits exactly, but 'x' is not a key that takes a person, so leaving the box keeps
    // the text and shows the error.
    expect(typeAndPress('Person 1', 'x', [person(1)], false)).toEqual([0, 'Person 1']);
    expect(fixture.nativeElement.querySelector('mat-error').textContent).toBe('validationsMsg.notInList');
  });

  it('holds everyone once, shows eight and offers the others in a menu', () => {
    control.writeValue([1, 2, 3, 4, 5, 6, 7, 8].map(person));
    // Person 5 is held already under the number 5, so the text '5' must add nobody and report
    // nothing.
    control.choose(person('5'));
    expect(reported).toEqual([]);
    control.choose(person(9));
    redraw();
    // Nine people are held now: eight chips and '+1' for the ninth.
    expect([chips(), fixture.nativeElement.querySelector('.others').textContent]).toEqual([8, '+1']);
    // Added as 9 and removed as '9': removing also treats both forms as the same key.
    control.remove(person('9'));
    redraw();
    expect([chips(), fixture.nativeElement.querySelector('.others')]).toEqual([8, null]);
    // One report for adding the ninth person and one for removing them; the written value and the
    // repeated person caused none.
    expect(reported).toEqual([9, 8]);
  });

  it('lets nobody be removed while it is disabled', () => {
    control.writeValue([person(1)]);
    control.setDisabledState(true);
    control.remove(person(1));
    redraw();
    expect(chips()).toBe(1);
    // The chip stays to be read, but neither a button nor the text box is drawn.
    expect(fixture.nativeElement.querySelector('button, input')).toBeNull();
  });
});
