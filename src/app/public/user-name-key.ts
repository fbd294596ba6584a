import type { ApplicationSettings } from '@app/core/state/application-settings';

/** The text that tells people of this church what their user name is. */
export function userNameKey(settings: ApplicationSettings | null): string {
  if (settings?.EnableUsingSsnAccess) return 'common.userNameOrSSN';
  return settings?.IsInsideEgypt ? 'common.userNameOrEmail' : 'common.userName';
}
