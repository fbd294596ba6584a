import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { COMPOSITION_BUFFER_MODE, FormControl, ReactiveFormsModule } from '@angular/forms';
import { PhoneNumberDirective } from './phone-number.directive';

@Component({
  imports: [PhoneNumberDirective, ReactiveFormsModule],
  template: `<input pnPhoneNumber [formControl]="phone" />`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Page {
  readonly phone = new FormControl('');
}

it.each([
  ['+44 (0)113-496', '+44 (0)113-496'],
  ['٠١٢٣ ext 4', '0123  4'],
  ['12a3', '123'],
  ['＋８１（０）９０－１２', '+81(0)90-12'],
])('the form gets %j as %j', (typed, expected) => {
  const page = TestBed.createComponent(Page);
  page.detectChanges();
  const field = page.nativeElement.querySelector('input');
  field.value = typed;
  field.dispatchEvent(new Event('input'));
  expect([page.componentInstance.phone.value, field.value]).toEqual([expected, expected]);
});

it.each([
  ['a computer', true],
  ['Android', false],
])('an input method on %s writes its digits once', (_, useValue) => {
  TestBed.configureTestingModule({ providers: [{ provide: COMPOSITION_BUFFER_MODE, useValue }] });
  const page = TestBed.createComponent(Page);
  page.detectChanges();
  const field = page.nativeElement.querySelector('input');
  field.dispatchEvent(new Event('compositionstart'));
  field.value = '090ー12';
  field.dispatchEvent(new InputEvent('input', { isComposing: true }));
  expect(field.value).toBe('090ー12');
  field.dispatchEvent(new Event('compositionend'));
  expect([page.componentInstance.phone.value, field.value]).toEqual(['09012', '09012']);
});
