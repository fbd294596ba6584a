/*
 * Renders a small form with stubbed rights and checks what the directives do to it together. One
 * table covers which fields are open, greyed or hidden in each mode; a second test switches one
 * form between showing and editing and follows the dashes.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { EmptyValueDirective } from './empty-value.directive';
import { HideElementWhenNoChildDirective } from './hide-element-when-no-child.directive';
import { MemberFieldDirective } from './member-field.directive';
import { MemberFieldHostDirective } from './member-field-host.directive';
import { ParentEmptyValueDirective } from './parent-empty-value.directive';

/** Email may be read and changed, City only read, Notes neither. */
const rights = {
  // The stub ignores whether a person is being added, so differences between the modes come from
  // the directives.
  isMemberFieldEnabled: (key: string) => key !== 'Notes',
  canAddOrEditField: (key: string) => key === 'Email',
};

@Component({
  imports: [
    EmptyValueDirective,
    HideElementWhenNoChildDirective,
    MemberFieldDirective,
    MemberFieldHostDirective,
    ParentEmptyValueDirective,
  ],
  template: `<form [pnMemberFieldHost]="isAdding" [isViewMode]="isView" [parentEmptyValue]="isView">
    <p member-field="Email"></p>
    <p member-field="City"></p>
    <p member-field="Notes"></p>
    <section hideElementWhenNoChild><p member-field="Notes"></p></section>
    <span class="value" [emptyValue]="value"></span>
  </form>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class PersonForm {
  isAdding = false;
  isView = false;
  /**
   * Zero counts as empty, so the dashes test needs no value of its own.
   */
  value: unknown = 0;
}

describe('member fields', () => {
  const open = (state: Partial<PersonForm> = {}) => {
    TestBed.configureTestingModule({ providers: [{ provide: MemberSecurityService, useValue: rights }] });
    const fixture = TestBed.createComponent(PersonForm);
    // The state must be set before the first detectChanges, because member fields read the mode
    // once, in ngOnInit.
    Object.assign(fixture.componentInstance, state);
    fixture.detectChanges();
    return fixture;
  };
  // Only direct children are matched, so the result has four entries in template order: Email,
  // City, Notes, section. The Notes field within the section shows up only through the section
  // being hidden.
  const states = (form: HTMLElement) =>
    [...form.querySelectorAll<HTMLElement>('form > p[member-field], section')].map((field) =>
      field.style.display === 'none' ? 'hidden' : field.classList.contains('disabled-form') ? 'greyed' : 'open',
    );

  // City tells the modes apart: it can't be changed, so it is greyed when editing, hidden when
  // adding, and left plain when only shown, where no greying is applied.
  it.each([
    ['edits', {}, ['open', 'greyed', 'hidden', 'hidden']],
    ['adds', { isAdding: true }, ['open', 'hidden', 'hidden', 'hidden']],
    ['only shows', { isView: true }, ['open', 'open', 'hidden', 'hidden']],
  ])('applies the rights in a form that %s a person', (_, state, expected) => {
    expect(states(open(state).nativeElement)).toEqual(expected);
  });

  it('draws dashes for an empty value while the form shows, once, and takes them away for editing', () => {
    const fixture = open({ isView: true });
    const dashes = () => fixture.nativeElement.querySelectorAll('.empty-value').length;
    const show = (isView: boolean) => {
      fixture.componentInstance.isView = isView;
      // Assigning a plain property notifies nobody, so the view is marked before the next pass.
      fixture.changeDetectorRef.markForCheck();
      fixture.detectChanges();
    };
    expect(dashes()).toBe(1);
    show(false);
    expect(dashes()).toBe(0);
    // An empty inline display means that the value itself is visible again.
    expect(fixture.nativeElement.querySelector('.value').style.display).toBe('');
    show(true);
    expect(dashes()).toBe(1);
  });
});
