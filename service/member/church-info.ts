import { Constants } from '@app/core/constants/constants';
import { type ChurchInfoDto, NO_CHURCH_INFO } from '@app/member/access-settings/church-info.dto';
import type { MemberAccessSettingsDto } from '@app/member/access-settings/member-access-settings.records';
import { accountOf } from '../admin/hierarchy';
import type { ChurchService } from '../admin/records';
import type { Call } from '../framework/call';
import { kind, Store, Stored } from '../framework/store';
import { isWaiting } from '../people/scope';

/** The settings of the member area. Who may register stands in the church service's own record. */
type AccessSettings = Omit<
  MemberAccessSettingsDto,
  'EnableExistingMembers' | 'EnableNewMembers' | 'EnableCustomRegistration' | 'ChurchInfoDto'
> & {
  ChurchInfoDto?: Partial<ChurchInfoDto>;
};

interface StoredSettings extends Stored {
  ChurchServiceId: number;
  Settings: AccessSettings;
}

const memberAccessSettings = kind<StoredSettings>('memberAccessSettings');

const UNSET: AccessSettings = {
  InvitationSmsText: '',
  InvitationEmailFrom: '',
  InvitationEmailSubject: '',
  InvitationEmailBody: '',
  RegisterThanksTemplate: '',
  EnableAutoApproval: false,
  SelectedUsersForRegistrationNotifications: [],
  UseSsnToLogin: false,
  HideEventsFromPendingApprovalMembers: false,
  UpcomingEventsDurationInDays: 14,
  EnableUsingMobilePassword: false,
};

export function accessSettingsOf(store: Store, churchServiceId: number): AccessSettings {
  return { ...UNSET, ...storedOf(store, churchServiceId)?.Settings };
}

export function saveAccessSettings(store: Store, ChurchServiceId: number, Settings: AccessSettings): void {
  const stored = storedOf(store, ChurchServiceId);
  if (stored) store.save(memberAccessSettings, { ...stored, Settings });
  else store.add(memberAccessSettings, { ChurchServiceId, Settings });
}

/** The church's welcome and links, which its settings page and its cards share. */
export function churchInfoOf(store: Store, churchServiceId: number): ChurchInfoDto {
  return { ...NO_CHURCH_INFO, ...accessSettingsOf(store, churchServiceId).ChurchInfoDto };
}

export function changeChurchInfo(store: Store, churchServiceId: number, change: Partial<ChurchInfoDto>): void {
  const ChurchInfoDto = { ...churchInfoOf(store, churchServiceId), ...change };
  saveAccessSettings(store, churchServiceId, { ...accessSettingsOf(store, churchServiceId), ChurchInfoDto });
}

/** National ID Numbers are Egypt's, and only the profile form asks for one. The account decides for all its churches. */
export function ssnLoginOf(store: Store, service: Readonly<ChurchService>) {
  const account = accountOf(store, service);
  const { UseSsnToLogin, EnableUsingMobilePassword } = accessSettingsOf(store, account.Id);
  const isOffered = account.CountryId === Constants.Address.egyptCountryId;
  const isOn = isOffered && account.Registration.IsCustom && UseSsnToLogin;
  return { isOffered, isOn, isMobileThePassword: isOn && EnableUsingMobilePassword };
}

/** The caller still waits for approval, and the church shows such people no events. */
export function areEventsHiddenFrom(call: Call): boolean {
  return isWaiting(call) && accessSettingsOf(call.store, call.churchService.Id).HideEventsFromPendingApprovalMembers;
}

function storedOf(store: Store, churchServiceId: number): Readonly<StoredSettings> | undefined {
  return store.find(memberAccessSettings, (one) => one.ChurchServiceId === churchServiceId);
}
