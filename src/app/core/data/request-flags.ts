import { HttpContextToken } from '@angular/common/http';
import { BackgroundTaskOptions } from './background-task-options';

/** What a request record tells the interceptors; a request that carries no flags runs silently. */
export const requestFlags = {
  displayBlockUI: new HttpContextToken<boolean>(() => false),
  displayNotification: new HttpContextToken<boolean>(() => false),
  changesData: new HttpContextToken<boolean>(() => false),
  backgroundTask: new HttpContextToken<BackgroundTaskOptions | null>(() => null),
};
