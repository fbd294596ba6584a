import { TestBed } from '@angular/core/testing';
import { ControlType, MemberEntryType } from '@app/core/enums/enums';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { Globals } from '@app/core/state/globals';
import type { MemberFieldConfiguration } from '@app/core/state/member-fields';
import { emptyMember } from '../records/empty-member';
import type { CustomFieldLists } from '../records/member-model';
import { MemberUtilityService } from './member-utility.service';

const { Text, Number: Numbers, Date: Day, List, Boolean: Flag } = MemberEntryType;

function configuration(
  id: number,
  type: MemberEntryType,
  ControlTypeOfField: ControlType,
  rights: Partial<MemberFieldConfiguration> = {},
) {
  return {
    FieldConfigurationDto: {
      ChurchServiceMemberFieldId: id,
      MemberFieldId: id * 10,
      ControlType: ControlTypeOfField,
      Order: -id,
    },
    MemberEntryType: type,
    IsCustomField: true,
    CanRead: true,
    ...rights,
  } as MemberFieldConfiguration;
}

describe('a person’s own fields of the church', () => {
  let service: MemberUtilityService;
  const globals = { isCustomRegisterPage: false, currentUserSettingsVm: {}, UserRegistrationSettingsVm: {} } as Record<
    string,
    unknown
  >;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        { provide: MemberSecurityService, useValue: { isCustomFieldMandatory: (id: number) => id === 1 } },
        { provide: Globals, useValue: globals },
      ],
    });
    service = TestBed.inject(MemberUtilityService);
  });

  it.each<[string, MemberEntryType, ControlType, keyof CustomFieldLists, unknown, unknown, unknown?]>([
    ['a text', Text, ControlType.TextField, 'CustomFieldText', 'Peanuts', 'Peanuts'],
    ['a zero', Numbers, ControlType.Numbers, 'CustomFieldNumbers', 0, 0],
    ['a single choice', List, ControlType.Select, 'CustomFieldList', [7], 7],
    ['several choices', List, ControlType.CheckboxGroup, 'CustomFieldList', [3, 5], [3, 5]],
    ['a day', Day, ControlType.DateField, 'CustomFieldDates', '2024-03-01', '2024-03-01'],
  ])('%s is shown and sent back as it was stored', (_, type, control, list, stored, shown) => {
    const member = emptyMember();
    member[list] = [{ ChurchServiceMemberFieldId: 1, FieldKey: 10, Value: stored }];
    const fields = service.prepareCustomFields({ Model: member }, [configuration(1, type, control)]);
    expect([fields[0].value, fields[0].validations?.length]).toEqual([shown, 2]);

    const sent = emptyMember();
    service.getCustomFieldsValues(sent, fields);
    expect(sent[list]).toEqual(member[list]);
  });

  it('sends a picked date as the day it is here, and nothing for fields that were emptied', () => {
    const fields = service.prepareCustomFields(null, [
      configuration(1, Day, ControlType.DateField),
      configuration(2, List, ControlType.CheckboxGroup),
      configuration(3, Text, ControlType.TextField),
      configuration(4, Flag, ControlType.Toggle),
    ]);
    const [flag, text, ticks, day] = fields;
    Object.assign(day, { value: new Date(2024, 0, 5) });
    Object.assign(ticks, { value: [] });
    Object.assign(text, { value: '' });
    Object.assign(flag, { value: true });
    const sent = emptyMember();
    service.getCustomFieldsValues(sent, fields);
    expect(sent.CustomFieldDates).toEqual([{ ChurchServiceMemberFieldId: 1, FieldKey: 10, Value: '2024-01-05' }]);
    expect([...sent.CustomFieldText, ...sent.CustomFieldList, ...sent.CustomFieldNumbers]).toEqual([]);
  });

  it('shows fields that either of the profile’s rights lets read, and in the directory only the directory’s', () => {
    const configurations = [
      configuration(1, Text, ControlType.TextField, { CanRead: false, CanReadOnProfile: true }),
      configuration(2, Text, ControlType.TextField, { CanReadOnMemberDirectory: false }),
      configuration(3, Text, ControlType.TextField, { CanRead: false, CanReadOnMemberDirectory: true }),
    ];
    const ids = (forDirectory: boolean) => service.prepareCustomFields(null, configurations, forDirectory).map(({ id }) => id);
    expect([ids(false), ids(true)]).toEqual([[2, 1], [3]]);
  });

  it.each([
    [false, 0, [1, 2, 3]],
    [false, 20, [1, 3]],
    [true, 0, [1]],
    [true, 10, [1, 2]],
  ])('registration page %s, church service %d: sections %j', (isRegistering, id, expected) => {
    const Sections = [0, 10, 20].map((ChurchServiceId, index) => ({ Id: index + 1, ChurchServiceId }));
    globals['isCustomRegisterPage'] = isRegistering;
    globals[isRegistering ? 'UserRegistrationSettingsVm' : 'currentUserSettingsVm'] = { Sections };
    expect(service.getChurchSections(id).map((section) => section.Id)).toEqual(expected);
  });

  it('sends days in place of dates, and what the server needs in place of empty texts', () => {
    const member = {
      ...emptyMember(),
      Birthdate: new Date(1990, 4, 1),
      JoinDate: '',
      BaptismDate: '2001-02-03',
      Mobile: '',
      Telephone: '2450',
    };
    member.SpiritualInfo.IsDeacon = true;
    service.formatMemberDates(member);
    service.setDefaultValues(member);
    expect(member).toMatchObject({
      Birthdate: '1990-05-01',
      JoinDate: null,
      BaptismDate: '2001-02-03',
      Mobile: null,
      Telephone: '2450',
    });
    expect(member.SpiritualInfo.Rank).toBe(0);
  });
});
