import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of, Subject, take } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { MemberEntryType, SocialStatus } from '@app/core/enums/enums';
import { ErrorReporter } from '@app/core/reporting/error-reporter';
import { settle } from '@app/core/testing/data-layer';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { ChangeAction, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { LayoutBlocksComponent } from '../layout-blocks/layout-blocks.component';
import { emptyMemberVm } from '../records/empty-member';
import type { MemberModel } from '../records/member-model';
import { MemberDataComponent } from './member-data.component';
import { schoolYear } from './school-year';

describe('the person form', () => {
  beforeEach(() => {
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        observe() {}
        unobserve() {}
        disconnect() {}
      },
    );
    TestBed.configureTestingModule({ providers: [provideRouter([]), provideTranslateService()] });
    TestBed.overrideComponent(MemberDataComponent, {
      set: { imports: [LayoutBlocksComponent], template: '<form><pn-layout-blocks /></form>' },
    });
    appInjector.use(TestBed.inject(Injector));
  });

  const drawn = async () => {
    TestBed.tick();
    await settle();
  };

  const open = (member: Partial<MemberModel> = {}, fields: FieldConfig[] = []) => {
    const page = TestBed.createComponent(MemberDataComponent);
    const data = emptyMemberVm();
    Object.assign(
      data.Model,
      { Name: { FirstName: 'Mina', SecondName: 'Habib', ThirdName: '', FourthName: '' }, Id: 15 },
      member,
    );
    Object.assign(page.componentInstance, { isEdit: true, dataModel: data, customFieldsSections: fields });
    page.detectChanges();
    return page.componentInstance;
  };

  it.each([
    [SocialStatus.Married, ['2001-02-03', null]],
    [SocialStatus.Widowed, ['2001-02-03', null]],
    [SocialStatus.Engaged, [null, '2000-01-02']],
    [SocialStatus.Divorce, [null, null]],
  ])('sends the days that belong to the status %i', (status, days) => {
    const form = open({
      SocialStatus: status,
      MarriageDate: '2001-02-03',
      EngagementDate: '2000-01-02',
      SelectedGroupsIds: [3, 7],
    });
    const done = vi.fn();
    form.submit(done);
    expect(done).toHaveBeenCalledOnce();
    expect([form.member.MarriageDate, form.member.EngagementDate]).toEqual(days);
    expect(form.member.SelectedGroups).toBe('3,7');
  });

  it('sends no groups for whom the service sent none', () => {
    const form = open({ SelectedGroupsIds: null });
    form.submit(() => {});
    expect(form.member.SelectedGroupsIds).toBeNull();
  });

  it('holds back what isn’t complete', async () => {
    const form = open();
    form.memberForm.patchValue({ firstName: ' ' });
    const done = vi.fn();
    form.submit(done);
    await drawn();
    expect(done).not.toHaveBeenCalled();
  });

  it('saves once, and only after a check that was still running', () => {
    const form = open();
    const check = new Subject<null>();
    form.memberForm.setControlOptions('ssn', { asyncValidators: () => check.pipe(take(1)) });
    const done = vi.fn();
    form.submit(done);
    form.submit(done);
    expect(done).not.toHaveBeenCalled();
    check.next(null);
    expect(done).toHaveBeenCalledOnce();
  });

  it('sends no half of a name that was missing, when a check ends while it is typed', () => {
    const form = open();
    const check = new Subject<null>();
    form.memberForm.setControlOptions('ssn', { asyncValidators: () => check.pipe(take(1)) });
    form.memberForm.patchValue({ firstName: '' });
    const done = vi.fn();
    form.submit(done);
    form.memberForm.patchValue({ firstName: 'Mi' });
    check.next(null);
    expect(done).not.toHaveBeenCalled();
  });

  it.each([
    ['leads to what a late check has found', false, 2],
    ['leaves the cursor to whoever types elsewhere when a late check finds something', true, 1],
  ])('%s', (_, isTyping, times) => {
    const form = open();
    const check = new Subject<{ emailTaken: true }>();
    form.memberForm.setControlOptions('email', { asyncValidators: () => check.pipe(take(1)) });
    const led = vi.fn();
    form['host'].querySelector('form')!.addEventListener('submit', led);
    form.submit(() => {});
    if (isTyping) document.body.dispatchEvent(new Event('input', { bubbles: true }));
    check.next({ emailTaken: true });
    expect(led).toHaveBeenCalledTimes(times);
  });

  it.each([
    [
      '<pn-error></pn-error>',
      [['Member validation went wrong = {"firstNamerequired":"Key control: firstName, keyError: required"}']],
    ],
    ['<pn-error></pn-error><div class="validation-error">Required</div>', []],
  ])('reports a form that is held back without a message: %s', async (messages, reports) => {
    const report = vi.spyOn(TestBed.inject(ErrorReporter), 'report').mockReturnValue();
    const form = open();
    form['host'].insertAdjacentHTML('beforeend', messages);
    form.memberForm.patchValue({ firstName: '' });
    form.submit(() => {});
    await drawn();
    expect(report.mock.calls).toEqual(reports);
  });

  it('knows what was changed, in the church’s own fields too', () => {
    const field = { ControlType: 1, MemberEntryType: MemberEntryType.Text, value: 'Nuts' };
    const form = open({}, [field]);
    // A control tidies up its value, and only then the user touches the form.
    form.memberForm.patchValue({ telephone: '0123' });
    expect(form.isModelChanged()).toBe(false);
    form['host'].querySelector('form')!.dispatchEvent(new Event('keydown'));
    expect(form.isModelChanged()).toBe(false);
    form.model.allCustomFieldsSections[0].value = 'None';
    expect(form.isModelChanged()).toBe(true);
    field.value = 'Nuts';
    form.memberForm.patchValue({ facebook: 'mina' });
    expect(form.isModelChanged()).toBe(true);
  });

  it('adds what was changed here to what others have stored meanwhile, and sends a new relative once', () => {
    const groups = { SelectedGroupsIds: [3] };
    const form = open({ Mobile: '1', ...groups });
    form['host'].querySelector('form')!.dispatchEvent(new Event('keydown'));
    form.memberForm.patchValue({ mobile: '2' });
    form.submit(() => {});
    const sent = (stored: Partial<MemberModel>) => {
      let record = {} as MemberModel;
      const vm = emptyMemberVm();
      Object.assign(vm.Model, { Id: 15 }, stored);
      form.withOwnChanges(of(vm)).subscribe((one) => (record = one));
      return record;
    };
    expect(sent({ Mobile: '1', Email: 'new@example.org', SelectedGroupsIds: [3, 7] })).toMatchObject({
      Mobile: '2',
      Email: 'new@example.org',
      SelectedGroups: '3,7',
    });
    form.member.FamilyMembers = [{ FamilyRole: 4, Name: 'Kim', MemberData: emptyMemberVm().Model }];
    const first = sent({ Email: 'new@example.org', ...groups });
    expect(first.FamilyMembers).toHaveLength(1);
    expect(sent({ Email: 'newer@example.org', ...groups })).toBe(first);
  });

  it('takes over the address of a new account of this person, and of nobody else', () => {
    const form = open({ Email: 'old@example.org' });
    const hub = TestBed.inject(ModalCommunication);
    const announce = (Id: number, Email: string) =>
      hub.announceMembersChanged({ action: ChangeAction.AddUpdateUser, member: { Id, Email }, memberId: Id, isQuickAdd: false });
    announce(16, 'other@example.org');
    expect(form.memberForm.value.email).toBe('old@example.org');
    announce(15, 'new@example.org');
    expect(form.memberForm.value.email).toBe('new@example.org');
  });
});

it.each([
  ['the day on which grades move up', new Date(2024, 8, 1), '2024-2025'],
  ['the day before', new Date(2024, 7, 31, 23), '2023-2024'],
])('the school year on %s', (_, today, expected) => {
  expect(schoolYear('2020-09-01', today)).toBe(expected);
});
