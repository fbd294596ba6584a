import { HttpParams } from '@angular/common/http';
import { map, type Observable, type Subscription } from 'rxjs';
import { BaseObject } from '../base/base-object';
import { ConnectionSettings } from './connection-settings';
import { GetRequest } from './get-request';
import type { HttpDataService } from './http-data.service';
import type { JsonActionResult } from './json-action-result';
import { KeyValue } from './key-value';
import { ParamsList } from './params-list';
import { PostRequest } from './post-request';
import { RequestBase } from './request-base';

/** How a call differs from the usual: progress overlay and message toast on, no task, no headers. */
export type RequestOptions = Partial<
  Pick<
    RequestBase,
    'displayBlockUI' | 'displayNotification' | 'changesData' | 'isUnasked' | 'backgroundTask' | 'entry' | 'headers'
  >
>;

/** The base of the API clients: one for each controller of the service. */
export class BaseApiService extends BaseObject {
  constructor(
    className: string,
    /** The controller; a function is asked anew for every request. */
    private readonly controller: string | (() => string),
    readonly serviceBaseUrl = '',
  ) {
    super(className);
  }

  get serviceName(): string {
    return typeof this.controller === 'function' ? this.controller() : this.controller;
  }

  /** Looked up at each use: the data service itself leads to classes that are API clients. */
  get dataService(): HttpDataService {
    return ConnectionSettings.Instance.Factory.getInstance();
  }

  createGetRequest(methodName: string, paramsList: ParamsList, cache = false, cacheTimeoutInMinutes = 0): GetRequest {
    return new GetRequest(this.serviceBaseUrl, this.serviceName, methodName, paramsList, cache, cacheTimeoutInMinutes);
  }

  createGetAllRequest(methodName: string, cache = false, cacheTimeoutInMinutes = 0): GetRequest {
    return this.createGetRequest(methodName, new ParamsList(), cache, cacheTimeoutInMinutes);
  }

  createGetRequestWithParams(methodName: string, params: Record<string, unknown>): GetRequest {
    const request = this.createGetAllRequest(methodName);
    request.params = params;
    return request;
  }

  createGetRequestWithOneParameter(
    methodName: string,
    key: string,
    value: unknown,
    cache = false,
    cacheTimeoutInMinutes = 0,
  ): GetRequest {
    return this.createGetRequest(methodName, this.getlistParams(new KeyValue(key, value)), cache, cacheTimeoutInMinutes);
  }

  getlistParams(...items: KeyValue[]): ParamsList {
    const list = new ParamsList();
    items.forEach((item) => list.add(item));
    return list;
  }

  createPostRequest<Body>(methodName: string, body: Body): PostRequest<Body> {
    return new PostRequest(this.serviceBaseUrl, this.serviceName, methodName, body);
  }

  createRequest(methodName: string): RequestBase {
    return new RequestBase(this.serviceBaseUrl, this.serviceName, methodName);
  }

  /** Saves the file that the method answers. */
  donwloadFile(methodName: string, body: unknown = null): Subscription {
    return this.dataService.donwloadFile(this.createPostRequest(methodName, body));
  }

  /** GET in one line: query parameters in the order given, a list's once for each element, and the whole answer. */
  protected getResult<Data = unknown>(
    methodName: string,
    params: Record<string, unknown> = {},
    options?: RequestOptions,
  ): Observable<JsonActionResult<Data>> {
    return this.dataService.get(Object.assign(this.createGetRequestWithParams(methodName, params), options));
  }

  protected getResultData<Data = unknown>(
    methodName: string,
    params?: Record<string, unknown>,
    options?: RequestOptions,
  ): Observable<Data> {
    return this.getResult<Data>(methodName, params, options).pipe(map((result) => result.ResultData));
  }

  /** A GET that changes something, as many deletions and the imports do. */
  protected changeByGet<Data = unknown>(
    methodName: string,
    params?: Record<string, unknown>,
    options?: RequestOptions,
  ): Observable<JsonActionResult<Data>> {
    return this.getResult<Data>(methodName, params, { ...options, changesData: true });
  }

  /** POST in one line: the whole answer. */
  protected postResult<Data = unknown>(
    methodName: string,
    body: unknown,
    options?: RequestOptions,
  ): Observable<JsonActionResult<Data>> {
    return this.dataService.post(Object.assign(this.createPostRequest(methodName, body), options));
  }

  /** A POST of the record's members as form fields, for the few methods that read no JSON. */
  protected postFormFields<Data = unknown>(
    methodName: string,
    fields: Record<string, unknown>,
    options?: RequestOptions,
  ): Observable<JsonActionResult<Data>> {
    const texts = Object.entries(fields).map(([name, value]) => [name, String(value ?? '')]);
    return this.postResult(methodName, new HttpParams({ fromObject: Object.fromEntries(texts) }), options);
  }

  protected postResultData<Data = unknown>(methodName: string, body: unknown, options?: RequestOptions): Observable<Data> {
    return this.postResult<Data>(methodName, body, options).pipe(map((result) => result.ResultData));
  }
}
