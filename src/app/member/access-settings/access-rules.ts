import { FormFields } from '@app/core/constants/fields';
import type { MemberAccessSettingsDto as Settings } from './member-access-settings.records';

export type AccessSwitch = { [Name in keyof Settings]: Settings[Name] extends boolean ? Name : never }[keyof Settings];
type Switches = Pick<Settings, AccessSwitch>;

/** Turns one switch, and those that hang on it. */
export function turn(settings: Switches, name: AccessSwitch, isOn: boolean): void {
  settings[name] = isOn;
  if (name === 'EnableExistingMembers' && !isOn) settings.EnableNewMembers = false;
  settle(settings);
}

/** Brings the switches into a state that makes sense together. */
export function settle(settings: Switches): void {
  if (settings.EnableNewMembers) settings.EnableExistingMembers = !settings.EnableCustomRegistration;
  else settings.EnableAutoApproval = settings.EnableCustomRegistration = false;
  for (const name of ['HideEventsFromPendingApprovalMembers', 'EnableUsingMobilePassword'] as const) {
    if (isLocked(settings, name)) settings[name] = false;
  }
}

export function isLocked(settings: Switches, name: AccessSwitch): boolean {
  const locks: Partial<Switches> = {
    EnableExistingMembers: settings.EnableCustomRegistration,
    EnableCustomRegistration: !settings.EnableNewMembers,
    EnableUsingMobilePassword: !settings.UseSsnToLogin,
    HideEventsFromPendingApprovalMembers: settings.EnableAutoApproval || !settings.EnableNewMembers,
  };
  return locks[name] ?? false;
}

/** For each text, the key of what is wrong with it, or nothing. */
export function templateFaults(settings: Settings) {
  const ofInvitation = (text: string, key: string) =>
    !text.trim() ? key : text.includes(FormFields.password) ? '' : `${key}Value`;
  return {
    subject: settings.InvitationEmailSubject.trim() ? '' : 'memberAccess.requiredSubject',
    email: ofInvitation(settings.InvitationEmailBody, 'memberAccess.emailTemplate'),
    sms: ofInvitation(settings.InvitationSmsText, 'memberAccess.messageTemplate'),
    thanks: settings.RegisterThanksTemplate.trim() ? '' : 'memberAccess.messageTemplate',
  };
}
