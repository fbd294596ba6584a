import { RequestBase } from './request-base';

export class PostRequest<Body = any> extends RequestBase {
  constructor(
    serviceBaseUrl: string,
    serviceName: string,
    methodName: string,
    /** A record, form data, null, or a text: one that is JSON already goes as it is, any other as a JSON text. */
    public postDto: Body,
  ) {
    super(serviceBaseUrl, serviceName, methodName);
  }
}
