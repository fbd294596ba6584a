import { ParamsList } from './params-list';
import { RequestBase } from './request-base';

export class GetRequest extends RequestBase {
  /** The query as a plain record, in place of the list; a member that is a list repeats its key. */
  params?: Record<string, any>;
  /** Switched off only by a caller whose values are encoded already. */
  encodeParams = true;

  constructor(
    serviceBaseUrl: string,
    serviceName: string,
    methodName: string,
    public paramsList = new ParamsList(),
    /** The answer may come from, and is kept in, the tab's session. */
    public cache = false,
    /** 0 stands for the usual five minutes. */
    public cacheTimeoutInMinutes = 0,
  ) {
    super(serviceBaseUrl, serviceName, methodName);
  }

  get getParams(): Record<string, any> {
    return Object.fromEntries(this.paramsList.getItems().map(({ Key, Value }) => [Key, Value]));
  }
}
