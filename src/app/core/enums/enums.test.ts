import {
  AttachmentType,
  CalendarView,
  ControlType,
  enumMembers,
  enumName,
  Enums,
  MemberFieldSection,
  RecipientStatus,
} from './enums';

it('names a value, and none that is no member', () => {
  expect(enumName(ControlType, ControlType.TextField)).toBe('TextField');
  expect(enumName(MemberFieldSection, 8)).toBeUndefined();
  expect(enumName(AttachmentType, 10)).toBeUndefined();
  expect(enumName(Enums.Gender, null)).toBeUndefined();
});

it('lists the members in value order', () => {
  expect(enumMembers(RecipientStatus).map(({ value, name }) => `${value} ${name}`)).toEqual([
    '0 All',
    '1 Sent',
    '2 Failed',
    '3 Pending',
  ]);
  expect(CalendarView.AgendaYearView).toBe('agendaYearView');
});
