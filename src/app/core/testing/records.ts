import type { ApplicationSettings } from '../state/application-settings';
import type { CurrentUserSettings, MenuItem, UserMenu } from '../state/user-settings';

/** Records as tests need them: what a test doesn't name is missing, as in an answer of an older server. */

export function menuItem(Url: string, rest: Partial<MenuItem> = {}): MenuItem {
  return { Key: Url, Url, Text: Url, Icon: '', HelpIconTag: '', InTab: false, Children: [], ...rest };
}

export function userMenu(rest: Partial<UserMenu> = {}): UserMenu {
  return { MenuItems: [], NotVisibleItems: [], DashboardUrl: '/Core/Dashboard', ...rest } as UserMenu;
}

export function userSettings(rest: Partial<CurrentUserSettings> = {}): CurrentUserSettings {
  return { CurrentChurchServiceId: '42', SecurityRoleSlug: 'admin', Menu: userMenu(), ...rest } as CurrentUserSettings;
}

export function applicationSettings(rest: Partial<ApplicationSettings> = {}): ApplicationSettings {
  return { Language: 1, ...rest } as ApplicationSettings;
}

/** One granted permission for each "construct/permission". */
export function granted(...pairs: string[]): CurrentUserSettings['LightSecurityPermissions'] {
  return pairs.map((pair) => {
    const [SecurityConstructSlug, SecurityPermissionSlug] = pair.split('/');
    return { SecurityRoleSlug: 'owner', SecurityConstructSlug, SecurityPermissionSlug };
  });
}
