import type { ContactValue, DeviceContact } from '@app/core/native/native-contact';
import { isTextFilteredOut, SpellingUtility } from '@app/core/utilities/spelling.utility';
import { StringUtility } from '@app/core/utilities/string.utility';
import type { ImportContactDto } from '../records/import-records';

const spelling = new SpellingUtility();
const strings = new StringUtility();

/** The phone's address book with its search, and who of it is chosen. */
export class ContactChoice {
  readonly contacts: ImportContactDto[];
  filteredContacts: ImportContactDto[];
  /** Where the first photo of each contact that has one can be read. */
  readonly photoPaths = new Map<ImportContactDto, string>();

  constructor(addressBook: readonly DeviceContact[]) {
    this.contacts = addressBook
      .filter(({ displayName }) => displayName?.trim())
      .map((entry) => {
        const contact = contactOf(entry);
        if (entry.photos?.length) this.photoPaths.set(contact, entry.photos[0].value);
        return contact;
      })
      .sort((a, b) => a.FullName.localeCompare(b.FullName));
    this.filteredContacts = this.contacts;
  }

  /** Also those whom the search hides. */
  get selected(): ImportContactDto[] {
    return this.contacts.filter(({ isSelected }) => isSelected);
  }

  get areAllShownSelected(): boolean {
    return this.filteredContacts.every(({ isSelected }) => isSelected);
  }

  search(typed: string): void {
    const text = spelling.sentenceCorrector(typed).trim();
    this.filteredContacts = this.contacts.filter(
      ({ FullName, Mobile, Email }) =>
        !isTextFilteredOut(FullName, typed.trim()) ||
        strings.isMobileNumberContainsText(Mobile, text) ||
        Email.toLowerCase().includes(text),
    );
  }

  selectUnSelectAll(): void {
    const isSelected = !this.areAllShownSelected;
    for (const contact of this.filteredContacts) contact.isSelected = isSelected;
  }
}

function contactOf({ displayName, emails, phoneNumbers, birthday }: DeviceContact): ImportContactDto {
  return {
    FullName: displayName,
    Email: emails?.[0]?.value ?? '',
    ...(phoneNumbers?.length && {
      Mobile: tryGetPhoneNumber(phoneNumbers, 'mobile', 'main'),
      Telephone: tryGetPhoneNumber(phoneNumbers, 'home', 'work', 'other'),
    }),
    Birthday: birthday?.toDateString() ?? null,
    isSelected: false,
  };
}

function tryGetPhoneNumber(numbers: ContactValue[], ...types: string[]): string | null {
  return types.map((wanted) => numbers.find(({ type }) => type === wanted)).find(Boolean)?.value ?? null;
}
