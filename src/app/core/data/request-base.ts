import { BaseModel } from '../base/base-model';
import { BackgroundTaskOptions } from './background-task-options';
import { KeyValue } from './key-value';

export class RequestBase extends BaseModel {
  /** The progress overlay covers the screen while the request runs. */
  displayBlockUI = true;
  /** The answer's message is shown as a toast. */
  displayNotification = true;
  /** Said of a GET that changes something: like a POST, it is neither repeated by itself nor cached. */
  changesData = false;
  /** Nobody waits for the answer: only an ended session leads away from the page. */
  isUnasked = false;
  backgroundTask: BackgroundTaskOptions | null = null;
  /** The row of the typed entry that this stores: its tries are told apart from those of an equal one. */
  entry: object | null = null;
  /** Extra request headers; a later one replaces an earlier one of the same name. */
  headers?: KeyValue[];

  constructor(
    public serviceBaseUrl: string,
    public serviceName: string,
    public methodName: string,
  ) {
    super();
  }

  /** The name under which the call is timed and logged. */
  get serviceWithMethodName(): string {
    return `${this.serviceName}.${this.methodName}`;
  }
}
