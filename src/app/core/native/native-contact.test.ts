import { ContactPerson, NativeContact } from './native-contact';
import { installPhone } from './testing/phone-bridge';

const person = (numbers: Partial<ContactPerson>): ContactPerson => ({
  Name: { FirstName: 'Mina', SecondName: 'Adel' },
  ...numbers,
});

describe("the phone's contacts", () => {
  it.each([
    [true, { FirstName: 'A', SecondName: 'B', ThirdName: 'C', FourthName: 'D' }, ['A', 'B C', 'D']],
    [true, { FirstName: 'A', SecondName: 'B', FourthName: 'D' }, ['A', 'B', 'D']],
    [true, { FirstName: 'A', SecondName: 'B', ThirdName: 'C' }, ['A', 'B', 'C']],
    [true, { FirstName: 'A', SecondName: 'B' }, ['A', undefined, 'B']],
    [false, { FirstName: 'A', SecondName: 'B', ThirdName: 'C' }, ['A', 'C', 'B']],
  ])('orders a name (inside Egypt: %s) %j as %j', (IsInsideEgypt, name, expected) => {
    const { givenName, middleName, familyName } = new NativeContact(() => ({ IsInsideEgypt }), vi.fn()).getContactName(name);
    expect([givenName, middleName, familyName]).toEqual(expected);
  });

  it.each(['ios', 'android'] as const)(
    'saves on %s what is known of people whose number is new, and counts them',
    async (platform) => {
      const phone = installPhone({ platform });
      phone.contacts.push({ contactId: '1', phones: [{ type: 'mobile', number: '0100' }] });
      const service = new NativeContact(() => null, vi.fn());
      const people = [person({ Mobile: '0100' }), person({ Telephone: '0200', Birthday: '1990-05-03T00:00:00' }), person({})];
      expect(await service.saveMembersContacts(people)).toBe(1);
      expect(phone.contacts.slice(1)).toEqual([
        {
          contactId: '2',
          name: { given: 'Mina', family: 'Adel' },
          phones: [{ type: 'home', number: '0200' }],
          birthday: { day: 3, month: 5, year: 1990 },
        },
      ]);
    },
  );

  it('goes on after a contact that the phone refuses, and tells of it', async () => {
    const createContact = vi.fn().mockRejectedValueOnce(new Error('Something went wrong.'));
    installPhone({ platform: 'android', answers: { Contacts: { createContact } } });
    const [report, tellFailed] = [vi.fn(), vi.fn()];
    const people = [person({ Mobile: '1' }), person({ Mobile: '2' })];
    expect(await new NativeContact(() => null, report).saveMembersContacts(people, tellFailed)).toBe(1);
    expect([report.mock.calls.length, tellFailed.mock.calls]).toEqual([1, [[1]]]);
  });

  it('answers nothing and reports when the contacts stay closed', async () => {
    const reportError = vi.fn();
    installPhone({ platform: 'ios', refuses: ['contacts'] });
    const service = new NativeContact(() => null, reportError);
    expect(await service.saveMembersContacts([person({ Mobile: '1' })])).toBeNull();
    expect(reportError).toHaveBeenCalledOnce();
  });
});
