import { createAction } from '@ngrx/store';

export const initRealtimeDatabase = createAction('[FB Realtime Database] Initilize FB Realtime Database');
export const realtimeDatabaseReady = createAction('[FB Realtime Database] FB Realtime Database Service initilized');
