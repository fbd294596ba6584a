import { inject } from '@angular/core';
import { AuthService } from '@app/core/auth/auth.service';
import { MemberFields } from '@app/core/constants/fields';
import { Globals } from '@app/core/state/globals';

interface AddressWording {
  IsUsedState: boolean;
  IsUsedZipCode: boolean;
}

/** Which words the church has for the parts of an address. What a signed-in user's church says comes first. */
export function addressWording(): Partial<AddressWording> {
  const { currentUserSettingsVm, UserRegistrationSettingsVm, ApplicationSettings } = inject(Globals);
  const ofUser = inject(AuthService).isLoggedIn ? currentUserSettingsVm : null;
  return ofUser ?? UserRegistrationSettingsVm ?? ApplicationSettings ?? {};
}

/** "State" or "Province". */
export function stateLabelKey(): string {
  return addressWording().IsUsedState ? 'common.city' : 'common.province';
}

/** The label of any field of a person, by its key. */
export function memberFieldLabelKey(field: string, { IsUsedState, IsUsedZipCode }: Partial<AddressWording>): string {
  if (field === MemberFields.ZipCode && !IsUsedZipCode) return 'manageMemberFields.fields.postalCode';
  if (field === MemberFields.CityName && !IsUsedState) return 'manageMemberFields.fields.province';
  return `manageMemberFields.fields.${field}`;
}
