import { CalendarView, enumMembers, RecipientStatus } from './enums';

it('lists the members in value order', () => {
  expect(enumMembers(RecipientStatus).map(({ value, name }) => `${value} ${name}`)).toEqual([
    '0 All',
    '1 Sent',
    '2 Failed',
    '3 Pending',
  ]);
  expect(CalendarView.AgendaYearView).toBe('agendaYearView');
});
