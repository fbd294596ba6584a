import { createAction, createFeatureSelector, createReducer, on } from '@ngrx/store';

/** The church that a public page shows in place of the site's own. */
export interface AccountState {
  name: string | null;
  logoPath: string | null;
}

export const updateAccountSettings = createAction(
  '[Account Settings] Update_Account_Settings',
  (name: string | null, logoPath: string | null) => ({ name, logoPath }),
);

export const accountStateReducer = createReducer(
  null as AccountState | null,
  on(updateAccountSettings, (state, { name, logoPath }): AccountState => ({ ...state, name, logoPath })),
);

export const selectAccountState = createFeatureSelector<AccountState | null>('accountState');
