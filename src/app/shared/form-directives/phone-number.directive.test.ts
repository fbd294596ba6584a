import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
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
])('the form gets %j as %j', (typed, expected) => {
  const page = TestBed.createComponent(Page);
  page.detectChanges();
  const field = page.nativeElement.querySelector('input');
  field.value = typed;
  field.dispatchEvent(new Event('input'));
  expect([page.componentInstance.phone.value, field.value]).toEqual([expected, expected]);
});
