import { EnvironmentProviders, makeEnvironmentProviders } from '@angular/core';
import { provideEffects } from '@ngrx/effects';
import { provideStore } from '@ngrx/store';
import { fcmFeature } from '../../push/fcm';
import { fbRealtimeDatabaseFeature, RealtimeDatabaseEffects } from '../../push/realtime-database';
import { accountStateReducer } from '../../state/account-state';
import { userStateFeature } from '../../state/user-state';
import { eventsFeature } from './events';
import { EventsEffects } from './events.effects';
import { ProfileMissingDataEffects } from './profile-missing-data.effects';
import { resetFeatures } from './reset-features';
import { SessionEffects } from './session.effects';

const features = [eventsFeature, userStateFeature, fcmFeature, fbRealtimeDatabaseFeature];

/** The part of the store that exists from the start; features add their own. */
export function provideRootStore(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideStore(
      { ...Object.fromEntries(features.map(({ name, reducer }) => [name, reducer])), accountState: accountStateReducer },
      {
        metaReducers: [resetFeatures([...features.map(({ name }) => name), 'accountState'])],
        // Actions carry events of the browser; frozen, they would break the libraries that get them too.
        runtimeChecks: { strictActionImmutability: false },
      },
    ),
    provideEffects(SessionEffects, EventsEffects, ProfileMissingDataEffects, RealtimeDatabaseEffects),
  ]);
}
