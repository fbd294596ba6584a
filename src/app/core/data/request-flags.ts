import { HttpContextToken, type HttpRequest } from '@angular/common/http';
import { BackgroundTaskOptions } from './background-task-options';

/** What a request record tells the interceptors; a request that carries no flags runs silently. */
export const requestFlags = {
  displayBlockUI: new HttpContextToken<boolean>(() => false),
  displayNotification: new HttpContextToken<boolean>(() => false),
  changesData: new HttpContextToken<boolean>(() => false),
  backgroundTask: new HttpContextToken<BackgroundTaskOptions | null>(() => null),
  entry: new HttpContextToken<object | null>(() => null),
};

/** Some GETs change something, as many deletions and the imports do. */
export const isReading = ({ method, context }: HttpRequest<unknown>) =>
  method === 'GET' && !context.get(requestFlags.changesData);

/** The options of a request that leaves the program usable while it is on its way. */
export const WITHOUT_OVERLAY = { displayBlockUI: false };

/** Without the overlay, and the answer's message does not show either. */
export const SILENT = { displayBlockUI: false, displayNotification: false };
