/*
 * Holds what the app knows of the signed-in user's unfinished business: missing profile data, the
 * time to remind of it, and a required password change. Actions carry the new values, the reducer
 * copies each into its own field, and the generated selectors read them back.
 */
import { createAction, createFeature, createReducer, on, props } from '@ngrx/store';
import { churchLeft } from './session.actions';

/** What the signed-in member's own record still lacks. */
export interface ProfileMissingData {
  IsMissingData: boolean;
  MissedCustomFields: unknown[];
}

/** A field is null until its first action, and again after a sign-out. */
export interface UserState {
  profileMissingData: ProfileMissingData | null;
  /** Until then the notice of missing data stays hidden. */
  profileMissingDataRemindMeOn: Date | null;
  isChangingPasswordRequired: boolean | null;
}

/**
 * The reducer has no case for this one: the state stays as it is until setProfileMissingData
 * brings a result.
 */
export const fetchProfileMissingData = createAction('[User State] Fetch_Profile_Missing_Data');
export const setProfileMissingData = createAction(
  '[User State] Set_Profile_Missing_Data',
  props<{ profileMissingData: ProfileMissingData }>(),
);
export const setMissingDataCheckTime = createAction('[User State] Set_Missing_Data_Check_Time', props<{ remindMeOn: Date }>());
export const setChangingPasswordRequired = createAction(
  '[User State] Set_Changing_Password_Required',
  props<{ isRequired: boolean }>(),
);

const initialState: UserState = {
  profileMissingData: null,
  profileMissingDataRemindMeOn: null,
  isChangingPasswordRequired: null,
};

/**
 * Leaving a church drops only the missing data, which describes the record in that church; the
 * reminder time and the password flag stay.
 */
export const userStateFeature = createFeature({
  name: 'userState',
  reducer: createReducer(
    initialState,
    on(setProfileMissingData, (state, { profileMissingData }): UserState => ({ ...state, profileMissingData })),
    on(churchLeft, (state): UserState => ({ ...state, profileMissingData: null })),
    on(setMissingDataCheckTime, (state, { remindMeOn }): UserState => ({ ...state, profileMissingDataRemindMeOn: remindMeOn })),
    on(setChangingPasswordRequired, (state, { isRequired }): UserState => ({ ...state, isChangingPasswordRequired: isRequired })),
  ),
});

/**
 * createFeature derives a selector's name from the feature or field name, hence the doubled
 * "State" that is renamed here.
 */
export const {
  selectUserStateState: selectUserState,
  selectProfileMissingData,
  selectIsChangingPasswordRequired,
} = userStateFeature;
