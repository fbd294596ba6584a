import type { ApplicationSettings, AppStoreLinks } from '../state/application-settings';
import type { CurrentUserSettings } from '../state/user-settings';

/** Who is signed in, and the settings that go with it. */
export interface UserStateVm {
  IsLoggedIn: boolean;
  /** Whether the user may open the address that the request named. */
  IsUserCanAccessUrl: boolean;
  ApplicationSettings?: ApplicationSettings;
  AppStoreLinks: AppStoreLinks;
  CurrentUserSettings: CurrentUserSettings | null;
}
