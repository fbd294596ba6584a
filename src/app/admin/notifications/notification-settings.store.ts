import { inject } from '@angular/core';
import { createEffect, ofType, provideEffects } from '@ngrx/effects';
import { Actions } from '@ngrx/effects';
import { createAction, createFeatureSelector, createReducer, on, props, provideState } from '@ngrx/store';
import { catchError, concatMap, EMPTY, filter, map, switchMap } from 'rxjs';
import { isAccepted } from '@app/core/data/json-action-result';
import { untilAnswered } from '@app/shared/requests/until-answered';
import type { NotificationSettingDto, UserNotificationSettingsVm } from '../records/notification-settings';
import { NotificationSettingService } from './notification-setting.service';

type State = Partial<UserNotificationSettingsVm>;

export const NotificationSettingsActions = {
  fetch: createAction('[Fetch_Notifications] Fetch Notification Settings Data'),
  list: createAction('[List_Notifications] List Notifications Settings Data', props<{ payload: UserNotificationSettingsVm }>()),
  save: createAction('[Save_Notifications] Save Notifications Settings Data', props<{ payload: NotificationSettingDto[] }>()),
  saved: createAction(
    '[Save_Notifications_Successfully] Save Notifications Settings Data Successfully',
    props<{ payload: NotificationSettingDto[] }>(),
  ),
};

const { fetch, list, save, saved } = NotificationSettingsActions;

const reducer = createReducer<State>(
  {},
  on(list, (_, { payload }) => payload),
  on(saved, (state, { payload }) => ({ ...state, Model: payload })),
);

const effects = {
  notificationsSettingsData$: createEffect(
    (actions$ = inject(Actions), service = inject(NotificationSettingService)) =>
      actions$.pipe(
        ofType(fetch),
        switchMap(() => service.getUserNotificationSettings().pipe(untilAnswered())),
        filter(Boolean),
        map((payload) => list({ payload })),
      ),
    { functional: true },
  ),
  saveNotificationsSettingsData$: createEffect(
    (actions$ = inject(Actions), service = inject(NotificationSettingService)) =>
      actions$.pipe(
        ofType(save),
        concatMap(({ payload }) => service.saveUserNotificationSettings(payload).pipe(catchError(() => EMPTY))),
        filter((answer) => isAccepted(answer)),
        map(({ ResultData }) => saved({ payload: ResultData })),
      ),
    { functional: true },
  ),
};

export const selectNotificationSettings = createFeatureSelector<State>('notificationSettings');
export const notificationSettingsProviders = [provideState('notificationSettings', reducer), provideEffects(effects)];
