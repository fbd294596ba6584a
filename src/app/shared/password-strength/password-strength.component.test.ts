import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { PasswordStrengthComponent } from './password-strength.component';

it.each([
  ['', 'too-weak-pass'],
  ['abc', 'too-weak-pass'],
  ['Abc', 'weak-pass'],
  ['Abc1', 'good-pass'],
  ['Abc1!', 'very-good-pass'],
  ['Abc1!def', 'strong-pass'],
  // The meter agrees with the form, which takes a blank as a special character and counts Latin letters only.
  ['Abc1 def', 'strong-pass'],
  ['Пароль12!', 'good-pass'],
])('rates %j as %s', (password, expected) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(PasswordStrengthComponent);
  fixture.componentRef.setInput('showMeter', true);
  fixture.componentRef.setInput('passwordValue', password);
  fixture.detectChanges();
  expect(fixture.nativeElement.querySelector('.track > div').className).toBe(expected);
});
