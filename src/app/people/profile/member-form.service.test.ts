import { TestBed } from '@angular/core/testing';
import { FormControl, ValidationErrors } from '@angular/forms';
import { firstValueFrom, Observable, of, throwError } from 'rxjs';
import { AccountService } from '@app/core/api/account.service';
import { Gender, RoleType, SocialStatus } from '@app/core/enums/enums';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { Globals } from '@app/core/state/globals';
import { TenantService } from '@app/core/tenant/tenant.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { FormModel } from '@app/shared/forms/form-model';
import { emptyMember } from '../records/empty-member';
import { MemberAccountService } from '../records/member-account.service';
import { MemberFieldValidatorsService } from './member-field-validators.service';
import { MemberFormService } from './member-form.service';
import { formValueOf, keepFormValue } from './member-form-value';

interface Situation {
  isMember?: boolean;
  isContact?: boolean;
  isAddressLineOptional?: boolean;
  settings?: object;
  mandatory?: string[];
  /** Fields that the user may only read. */
  closed?: string[];
}

describe('the rules of the person form', () => {
  const isSsnUsed = vi.fn();
  const hub = { notSavedMembers: null as object[] | null };

  const open = ({
    isMember = false,
    isContact = false,
    isAddressLineOptional = false,
    settings = {},
    mandatory = [],
    closed = [],
  }: Situation = {}) => {
    const rights = {
      getMandatorySystemFields: () => mandatory.map((ColumnKeyString) => ({ ColumnKeyString })),
      isContactsMode: isContact,
      isMemberFieldEnabled: () => true,
      canAddOrEditField: (key: string) => !closed.includes(key),
    };
    TestBed.configureTestingModule({
      providers: [
        FormModel,
        MemberFieldValidatorsService,
        MemberFormService,
        { provide: MemberSecurityService, useValue: rights },
        { provide: Globals, useValue: { memberAccess: isMember, currentUserSettingsVm: settings } },
        { provide: TenantService, useValue: { relaxesAddressLine: isAddressLineOptional } },
        { provide: TranslateService, useValue: { getLanguageOptions: (id: number) => ({ shortCode: id === 2 ? 'ar' : 'en' }) } },
        { provide: ModalCommunication, useValue: hub },
        { provide: MemberAccountService, useValue: { isSsnUsedInSameService: isSsnUsed } },
        { provide: AccountService, useValue: {} },
      ],
    });
    const service = TestBed.inject(MemberFormService);
    service.initForm(false, false);
    return service;
  };
  const errorsOf = (service: MemberFormService, field: string, value: unknown) => {
    const control = service.memberForm.form.get(field)!;
    control.setValue(value);
    return Object.keys(control.errors ?? {});
  };

  const egypt = { IsInsideEgypt: true };
  const arabic = { Language: 2 };
  const leader = { SecurityRoleType: RoleType.GroupLeader, IsGroupEnabled: true };

  it.each<[string, Situation, string, unknown, string[]]>([
    [
      'a member in Egypt with a foreign number',
      { isMember: true, settings: egypt },
      'mobile',
      '+44 113 496 000',
      ['pattern', 'maxlength'],
    ],
    ['a member in Egypt with a number from there', { isMember: true, settings: egypt }, 'mobile', '01012345678', []],
    ['staff in Egypt with a foreign number', { settings: egypt }, 'mobile', '+44 113 496 000', []],
    ['an Arabic church with a Latin name', { isMember: true, settings: arabic }, 'firstName', 'Mina', ['pattern']],
    ['an Arabic church without a third name', { isMember: true, settings: arabic }, 'thirdName', '', []],
    ['an Arabic church with a Latin third name', { isMember: true, settings: arabic }, 'thirdName', 'Mina', ['pattern']],
    ['staff of an Arabic church with a Latin name', { settings: arabic }, 'firstName', 'Mina', []],
    ['a mandatory field without a value', { mandatory: ['Email'] }, 'email', '', ['required']],
    ['a mandatory state whose key is zero', { mandatory: ['CityName'] }, 'address.cityId', 0, ['required']],
    [
      'an address line where it is optional',
      { mandatory: ['AddressLine'], isAddressLineOptional: true },
      'address.addressLine',
      '',
      [],
    ],
    ['a group leader without a group', { settings: leader }, 'selectedGroups', [], ['required']],
    ['a group leader with a contact', { settings: leader, isContact: true }, 'selectedGroups', [], []],
  ])('%s', (_, situation, field, value, errors) => {
    expect(errorsOf(open(situation), field, value)).toEqual(errors);
  });

  it('asks for the day of the wedding only of people who are married', () => {
    const service = open({ mandatory: ['MarriageDate', 'EngagementDate'] });
    const { form } = service.memberForm;
    const missing = (status: SocialStatus | null) => {
      form.patchValue({ socialStatus: status });
      return ['marriageDate', 'engagementDate'].filter((date) => form.get(date)!.invalid);
    };
    expect([missing(null), missing(SocialStatus.Married), missing(SocialStatus.Engaged), missing(SocialStatus.Single)]).toEqual([
      [],
      ['marriageDate'],
      ['engagementDate'],
      [],
    ]);
  });

  it('is not held up by an old value in a field that can only be read, and keeps it', () => {
    const service = open({ closed: ['Mobile'], mandatory: ['Mobile'] });
    const member = { ...emptyMember(), Mobile: '12' };
    member.Name = { FirstName: 'Mina', SecondName: 'Habib', ThirdName: '', FourthName: '' };
    service.setMemberFormData(member);
    expect(service.memberForm.isValid).toBe(true);
    service.updateModelFromMemberForm(member);
    expect(member.Mobile).toBe('12');
  });

  it('takes the Latin name and the foreign number that a member of a church in Egypt has already, and no others', () => {
    const service = open({ isMember: true, settings: { ...arabic, IsInsideEgypt: true } });
    const Name = { FirstName: 'Mina', SecondName: 'حبيب', ThirdName: '', FourthName: '' };
    service.setMemberFormData({ ...emptyMember(), Id: 7, Name, Mobile: '571 555 8778' });
    const numbers = ['571 555 8778', '571 555 8779'].map((number) => errorsOf(service, 'mobile', number).length);
    expect(numbers).toEqual([0, expect.toSatisfy((count: number) => count > 0)]);
    const errors = ['Mina', 'Minas', 'Mina'].map((name) => errorsOf(service, 'firstName', name).join());
    expect(errors).toEqual(['', 'pattern', '']);
  });

  it('takes each field out of the record and puts it back', () => {
    const form = open().memberForm.value;
    const { address: _, ...fields } = form;
    const lost = Object.keys(fields).filter((field) => {
      const member = emptyMember();
      keepFormValue({ ...form, [field]: 'kept' }, member);
      return formValueOf(member)[field as keyof typeof form] !== 'kept';
    });
    // The box is always ticked at first; the others' controls write the record themselves when something is chosen.
    const chosen = ['photo', 'birthdate', 'socialStatus', 'job', 'church'];
    expect(lost.sort()).toEqual(
      ['applyPhoneToAllFamily', ...chosen, 'qualification', 'educationType', 'educationPlace', 'gradeValue'].sort(),
    );
  });

  it('shows no choice for what is unknown, and sends it back as unknown', () => {
    const service = open();
    const member = { ...emptyMember(), Gender: Gender.All, SocialStatus: SocialStatus.Unknown };
    service.setMemberFormData(member);
    expect(service.memberForm.value).toMatchObject({ gender: null, socialStatus: null, gradeValue: null });
    service.updateModelFromMemberForm(member);
    expect(member.Gender).toBe(Gender.Unknown);
  });

  describe('a national id', () => {
    const number = '29001010100011';
    const check = (service: MemberFormService, value: string) =>
      firstValueFrom(service.validateSnnInUse(new FormControl(value)) as Observable<ValidationErrors | null>);

    it('of a relative who waits in the same dialogs is refused without asking, but not the person’s own', async () => {
      const service = open({ isMember: true });
      hub.notSavedMembers = [{ SSN: number, CustomId: 2 }];
      isSsnUsed.mockReturnValue(of(false));
      expect(await check(service, number)).toEqual({ ssnInUse: true });
      expect(isSsnUsed).not.toHaveBeenCalled();
      service.customMemberId = 2;
      expect(await check(service, number)).toBeNull();
    });

    it('that can’t be checked is left to the save', async () => {
      hub.notSavedMembers = null;
      isSsnUsed.mockReturnValue(throwError(() => 'no connection'));
      expect(await check(open({ isMember: true }), number)).toBeNull();
    });
  });
});
