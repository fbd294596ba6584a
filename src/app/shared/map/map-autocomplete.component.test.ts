import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { provideToastr } from 'ngx-toastr';
import type { FoundPlace } from '@app/core/services/map.service';
import { playServer, settle } from '@app/core/testing/data-layer';
import { hasUnfinishedField } from '../requests/unfinished-fields';
import { MapAutocompleteComponent } from './map-autocomplete.component';

function suggested(name: string) {
  let found!: (place: FoundPlace | null) => void;
  const located = new Promise<FoundPlace | null>((resolve) => (found = resolve));
  const place = { formatted_address: name, place_id: name, geometry: { location: { lat: 1, lng: 2 } } };
  return {
    formatted_address: name,
    place_id: name,
    locate: () => located,
    found: (isThere = true) => found(isThere ? place : null),
  };
}

it('a save waits until it is known where the chosen place lies, and only the newest choice counts', async () => {
  playServer(provideTranslateService(), provideToastr());
  const { componentInstance: box, nativeElement } = TestBed.createComponent(MapAutocompleteComponent);
  document.body.append(nativeElement);
  const placed: string[] = [];
  const texts: string[] = [];
  box.addressChange.subscribe(({ formatted_address }) => placed.push(formatted_address));
  box.searchChange.subscribe((text) => texts.push(text));
  const [first, second, nowhere] = ['Mill Lane', 'King Street', 'Nowhere'].map(suggested);
  box['choose'](first);
  box['choose'](second);
  first.found();
  await settle();
  expect([hasUnfinishedField(), placed]).toEqual([true, []]);
  second.found();
  await settle();
  expect([hasUnfinishedField(), placed]).toEqual([false, ['King Street']]);
  box['choose'](nowhere);
  nowhere.found(false);
  await settle();
  expect([hasUnfinishedField(), placed, texts.at(-1)]).toEqual([false, ['King Street'], '']);
});

it('a typed place that isn’t chosen holds a save up until the pin is moved or the box is emptied', () => {
  playServer(provideTranslateService(), provideToastr());
  const fixture = TestBed.createComponent(MapAutocompleteComponent);
  document.body.append(fixture.nativeElement);
  const box = fixture.componentInstance;
  const type = (text: string) => {
    box['type'](text);
    fixture.componentRef.setInput('search', text);
    fixture.detectChanges();
    return hasUnfinishedField();
  };
  expect([type('Parish hall'), type(''), type('Parish hall')]).toEqual([true, false, true]);
  fixture.componentRef.setInput('search', '');
  fixture.detectChanges();
  expect(hasUnfinishedField()).toBe(false);
});

it('a place that no search knows is said to be unknown, and one press takes it out of the way of a save', () => {
  vi.useFakeTimers();
  playServer(provideTranslateService(), provideToastr());
  const fixture = TestBed.createComponent(MapAutocompleteComponent);
  const element: HTMLElement = document.body.appendChild(fixture.nativeElement);
  fixture.detectChanges();
  const box = element.querySelector('input')!;
  box.value = 'Parish hall';
  for (const kind of ['input', 'blur']) box.dispatchEvent(new Event(kind));
  vi.advanceTimersByTime(500);
  fixture.detectChanges();
  expect([element.querySelector('mat-hint')?.textContent, hasUnfinishedField()]).toEqual(['common.noDataMessage', true]);
  element.querySelector('button')!.click();
  fixture.detectChanges();
  expect([element.querySelector('mat-hint'), hasUnfinishedField()]).toEqual([null, false]);
  vi.useRealTimers();
});
