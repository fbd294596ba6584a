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

  it('saves people with a number that the phone lacks, and counts them', async () => {
    const contacts = [{ contactId: '1', phones: [{ type: 'mobile', number: '0100' }] }];
    const phone = installPhone({
      platform: 'ios',
      answers: { Contacts: { requestPermissions: {}, getContacts: { contacts }, createContact: { contactId: '2' } } },
    });
    const service = new NativeContact(() => null, vi.fn());
    const people = [person({ Mobile: '0100' }), person({ Telephone: '0200', Birthday: '1990-05-03T00:00:00' }), person({})];
    expect(await service.saveMembersContacts(people)).toBe(1);
    const created = phone.calls.filter((call) => call.startsWith('Contacts.createContact'));
    expect(created).toHaveLength(1);
    expect(created[0]).toContain('"birthday":{"day":3,"month":5,"year":1990}');
  });

  it('answers nothing and reports when the contacts stay closed', async () => {
    const reportError = vi.fn();
    const service = new NativeContact(() => null, reportError);
    vi.spyOn(service, 'getContacts', 'get').mockRejectedValue(new Error('Refused'));
    expect(await service.saveMembersContacts([person({ Mobile: '1' })])).toBeNull();
    expect(reportError).toHaveBeenCalledOnce();
  });
});
