import type { ContactInput, ContactPayload, EmailType, PhoneInput, PhoneType } from '@capacitor-community/contacts';
import { firstValueFrom } from 'rxjs';
import type { CurrentUserSettings } from '../state/user-settings';
import { DateUtility } from '../utilities/date.utility';
import { VersionCheckBase } from '../utilities/versions';
import { Http } from './device-groups';
import { isShellNewerThan } from './shell-version';

export interface PersonName {
  FirstName?: string | null;
  SecondName?: string | null;
  ThirdName?: string | null;
  FourthName?: string | null;
}

/** What a phone contact takes from a person's record. */
export interface ContactPerson {
  Name: PersonName;
  Mobile?: string | null;
  Telephone?: string | null;
  Email?: string | null;
  /** A JSON date text. */
  Birthday?: string | null;
  /** An address. */
  PhotoFile?: string | null;
}

export interface ContactValue {
  type?: string;
  value: string;
}

export interface DeviceContact {
  id: string;
  displayName: string;
  emails: ContactValue[];
  phoneNumbers: ContactValue[];
  /** Each value can be read with `readFilePath` of `NativeApi`. */
  photos: ContactValue[];
  birthday: Date | null;
}

export interface ContactName {
  givenName?: string | null;
  middleName?: string | null;
  familyName?: string | null;
}

const WANTED = { name: true, phones: true, emails: true, birthday: true, image: true };

/** The phone's address book. */
export class NativeContact extends VersionCheckBase {
  private readonly dateUtility = new DateUtility();

  constructor(
    private readonly settings: () => Pick<CurrentUserSettings, 'IsInsideEgypt'> | null | undefined,
    private readonly reportError: (error: unknown) => void,
  ) {
    super();
  }

  get getContacts(): Promise<DeviceContact[]> {
    return this.readContacts();
  }

  /** How many people became contacts; null when the phone's contacts can't be read. Those that can't be saved are counted apart. */
  async saveMembersContacts(members: readonly ContactPerson[], tellFailed?: (count: number) => void): Promise<number | null> {
    let existing: DeviceContact[];
    try {
      existing = await this.getContacts;
    } catch (error) {
      this.reportError(error);
      return null;
    }
    let [saved, failed] = [0, 0];
    for (const member of members) {
      try {
        if (await this.saveMemberContact(member, existing)) saved++;
      } catch (error) {
        failed++;
        this.reportError(error);
      }
    }
    if (failed) tellFailed?.(failed);
    return saved;
  }

  /** Saves a person who has a number that the phone doesn't know yet. */
  async saveMemberContact(member: ContactPerson, existing: readonly DeviceContact[]): Promise<boolean> {
    const { Mobile, Telephone } = member;
    if (!(Mobile || Telephone) || this.isMobileOrTelephoneAlreadyExists(Mobile, Telephone, existing)) return false;
    const { Contacts } = await import('@capacitor-community/contacts');
    await Contacts.createContact({ contact: await this.contactOf(member) });
    return true;
  }

  isMobileOrTelephoneAlreadyExists(
    mobile: string | null | undefined,
    telephone: string | null | undefined,
    existing: readonly DeviceContact[],
  ): boolean {
    const numbers = [mobile, telephone].filter(Boolean);
    return existing.some(({ phoneNumbers }) => phoneNumbers.some(({ value }) => numbers.includes(value)));
  }

  /** In Egypt a name is a chain of forefathers; elsewhere the second name is the family's. */
  getContactName({ FirstName, SecondName, ThirdName, FourthName }: PersonName): ContactName {
    if (!this.settings()?.IsInsideEgypt) return { givenName: FirstName, middleName: ThirdName, familyName: SecondName };
    if (FourthName)
      return { givenName: FirstName, middleName: [SecondName, ThirdName].filter(Boolean).join(' '), familyName: FourthName };
    if (ThirdName) return { givenName: FirstName, middleName: SecondName, familyName: ThirdName };
    return { givenName: FirstName, familyName: SecondName };
  }

  showImportContacts(): Promise<boolean> {
    return isShellNewerThan({ ios: '3.0.0', android: '3.2.0' });
  }

  private async readContacts(): Promise<DeviceContact[]> {
    const { Contacts } = await import('@capacitor-community/contacts');
    await Contacts.requestPermissions();
    const { contacts } = await Contacts.getContacts({ projection: WANTED });
    return contacts.map(deviceContact);
  }

  /** Without the values that are missing: Android would save them as the word "null". */
  private async contactOf(member: ContactPerson): Promise<ContactInput> {
    const { givenName: given, middleName: middle, familyName: family } = this.getContactName(member.Name);
    const birthday: unknown = this.dateUtility.parseJsonDate(member.Birthday);
    const phones: PhoneInput[] = [
      { type: 'mobile' as PhoneType, number: member.Mobile ?? null },
      { type: 'home' as PhoneType, number: member.Telephone ?? null },
    ];
    const image = await photoOf(member.PhotoFile);
    return {
      name: Object.fromEntries(Object.entries({ given, middle, family }).filter(([, part]) => part)),
      phones: phones.filter(({ number }) => number),
      ...(member.Email && { emails: [{ type: 'home' as EmailType, address: member.Email }] }),
      ...(birthday instanceof Date && {
        birthday: { day: birthday.getDate(), month: birthday.getMonth() + 1, year: birthday.getFullYear() },
      }),
      ...(image && { image }),
    };
  }
}

function deviceContact({ contactId, name, emails, phones, birthday, image }: ContactPayload): DeviceContact {
  return {
    id: contactId,
    displayName: name?.display ?? '',
    emails: (emails ?? []).map(({ type, address }) => ({ type, value: address ?? '' })),
    phoneNumbers: (phones ?? []).map(({ type, number }) => ({ type, value: number ?? '' })),
    photos: image?.base64String ? [{ value: dataAddress(image.base64String) }] : [],
    birthday: birthday?.year && birthday.month && birthday.day ? new Date(birthday.year, birthday.month - 1, birthday.day) : null,
  };
}

const dataAddress = (content: string) => (content.startsWith('data:') ? content : `data:image/jpeg;base64,${content}`);

/** A contact without its photo is better than none. */
async function photoOf(url: string | null | undefined): Promise<{ base64String: string } | null> {
  if (!url) return null;
  try {
    const { status, data } = await firstValueFrom(Http.get({ url, responseType: 'blob' }));
    return status === 200 ? { base64String: data } : null;
  } catch {
    return null;
  }
}
