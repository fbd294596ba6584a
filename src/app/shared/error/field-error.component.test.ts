import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { FieldErrorComponent } from './field-error.component';

@Component({
  imports: [FieldErrorComponent, ReactiveFormsModule],
  template: `<form [formGroup]="form">
    <input formControlName="phone" />
    <pn-error name="phone">missing</pn-error>
    <pn-error name="phone" errorCode="pattern">wrong</pn-error>
    <button>Send</button>
  </form>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Page {
  readonly form = new FormGroup({ phone: new FormControl('', [Validators.required, Validators.pattern(/^\d+$/)]) });
}

describe('pn-error', () => {
  let page: ComponentFixture<Page>;
  const messages = () => {
    page.detectChanges();
    return [...page.nativeElement.querySelectorAll('.error-msg')].map((message: Element) => message.textContent);
  };

  beforeEach(() => {
    page = TestBed.createComponent(Page);
    page.detectChanges();
  });

  it('keeps quiet about an empty field until the form is sent', () => {
    expect(messages()).toEqual([]);
    page.nativeElement.querySelector('button').click();
    expect(messages()).toEqual(['missing']);
  });

  it('tells at once what is wrong with what was typed', () => {
    const field = page.nativeElement.querySelector('input');
    field.value = 'abc';
    field.dispatchEvent(new Event('input'));
    expect(messages()).toEqual(['wrong']);
  });

  it('names a field that the form does not have', () => {
    const error = TestBed.createComponent(FieldErrorComponent);
    error.componentInstance.name = 'fax';
    expect(() => error.detectChanges()).toThrow('control with name:{fax} not exists the current form');
  });
});
