import {
  HttpClient,
  HttpContext,
  HttpErrorResponse,
  HttpEvent,
  HttpHeaders,
  HttpParameterCodec,
  HttpParams,
  HttpResponse,
} from '@angular/common/http';
import { inject, Injectable, Injector } from '@angular/core';
import { catchError, defer, EMPTY, map, Observable, of, Subscription, tap, throwError } from 'rxjs';
import { AuthTempValues } from '../auth/auth-temp-values';
import { Layers } from '../layers/layers';
import { DownloadService } from '../native/download.service';
import { PnNavigation } from '../navigation/pn-navigation';
import { Globals } from '../state/globals';
import { NotificationsUtility } from '../utilities/notifications.utility';
import { BaseDataService } from './base-data.service';
import { closeOpenDialogs } from './close-open-dialogs';
import { Connection } from './connection';
import { DownloadedFile } from './downloaded-file';
import { RequestFailure } from './failures';
import { fileNameOf } from './file-name';
import { filledAnswer } from './filled-answer';
import { GetRequest } from './get-request';
import { ChurchServicePath } from './interceptors/church-service-path';
import { JsonActionResult } from './json-action-result';
import { PostRequest } from './post-request';
import { RequestBase } from './request-base';
import { requestFlags } from './request-flags';

const FOUND = 302;
const SERVER_FAILURES = [500, 505];
/** A page opens that says more than a toast could. */
const STATUSES_WITH_PAGE = [FOUND, 401, ...SERVER_FAILURES];

/** Writes a query as the start page does, whose early answers are found by their addresses. */
const QUERY_ENCODER: HttpParameterCodec = {
  encodeKey: String,
  encodeValue: encodeURIComponent,
  decodeKey: String,
  decodeValue: decodeURIComponent,
};

/** The one service through which the program talks to the server. */
@Injectable({ providedIn: 'root' })
export class HttpDataService extends BaseDataService {
  private readonly notifications = inject(NotificationsUtility);
  private readonly http = inject(HttpClient);
  private readonly injector = inject(Injector);
  private readonly turn = inject(AuthTempValues).turn;

  constructor() {
    super('HttpDataService');
  }

  /** Looked up late: navigation leads to the menu, which is an API client itself. */
  private get navigation(): PnNavigation {
    return this.injector.get(PnNavigation);
  }

  get<Data = unknown>(request: GetRequest): Observable<JsonActionResult<Data>> {
    if (!request.cache || request.changesData) return this.fetch(request);
    // The same method answers for each church service with other data.
    const key = this.injector.get(ChurchServicePath).currentId + this.getUniqueKeyForForGetRequest(request);
    const kept = this.getDataFromSessionWithExpiryDate<JsonActionResult<Data>>(key);
    if (kept) return of(kept);
    return this.fetch<Data>(request).pipe(
      tap((result) => this.saveDataToSessionWithExpiryDate(key, result, request.cacheTimeoutInMinutes)),
    );
  }

  post<Data = unknown>(request: PostRequest): Observable<JsonActionResult<Data>> {
    return this.send(request, () =>
      this.http.post<JsonActionResult<Data>>(this.getServiceUrl(request), bodyOf(request), optionsOf(request)),
    );
  }

  /** Tells how much has been sent before it gives the answer. Failures are the caller's, who has the file to try again. */
  upload<Data = unknown>(request: PostRequest<FormData>): Observable<HttpEvent<JsonActionResult<Data>>> {
    return defer(() =>
      this.http.post<JsonActionResult<Data>>(this.getServiceUrl(request), request.postDto, {
        ...optionsOf(request),
        observe: 'events',
        reportUploadProgress: true,
      }),
    ).pipe(tap({ error: ({ status }) => this.navigation.navigateToLoginIfNotAuthorized(status, true) }));
  }

  /** Yields nothing when the file is refused: a page or a message says so. */
  getFile(request: PostRequest): Observable<DownloadedFile | null> {
    return defer(() =>
      this.http.post(this.getServiceUrl(request), bodyOf(request), {
        ...optionsOf(request),
        observe: 'response',
        responseType: 'arraybuffer',
      }),
    ).pipe(
      map((response) => {
        const refusal = refusalIn(response);
        if (!refusal) return fileOf(response);
        this.notifications.showNotification(refusal, null, false);
        return null;
      }),
      catchError((failure: HttpErrorResponse) => {
        if (failure.status !== FOUND) return this.fail(failure);
        this.leaveFor('Core/Error/NotAuthorized');
        return of(null);
      }),
    );
  }

  donwloadFile(request: PostRequest): Subscription {
    return this.getFile(request).subscribe({
      next: (file) => file && this.injector.get(DownloadService, null)?.save(file),
      error: (failure) => this.logError(request.serviceWithMethodName, failure),
    });
  }

  /** Leads on where a failure asks for it, and ends the caller's stream with the message. */
  handleError(failure: unknown, methodPath: string, isOfReading = true, isUnasked = false): Observable<never> {
    this.logError(methodPath, failure);
    if (!(failure instanceof HttpErrorResponse)) return this.fail(failure, isOfReading);
    // Who would lose typed text with the page stays and is told there. Looked for only then: it takes the cursor out for a moment.
    const stays = [FOUND, ...SERVER_FAILURES].includes(failure.status) && (isUnasked || this.injector.get(Layers).wouldAsk);
    if (!stays) this.followFailure(failure);
    return this.fail(failure, isOfReading, !stays && STATUSES_WITH_PAGE.includes(failure.status));
  }

  private fail(cause: unknown, isOfReading = true, hasPage = false): Observable<never> {
    // What failed may be the renewal of the token that it waited for: then nothing was sent.
    const isUnsent = cause instanceof RequestFailure;
    const status = cause instanceof HttpErrorResponse || isUnsent ? cause.status : undefined;
    const failure = new RequestFailure(messageOf(cause), status, isOfReading || isUnsent);
    // Whoever is being signed out has no use for what they were waiting for.
    failure.isTold = hasPage || this.navigation.isLeaving;
    // Whoever awaits a promise hears of it a little later.
    setTimeout(() => failure.isTold || this.tell(status));
    return throwError(() => failure);
  }

  private tell(status?: number): void {
    const tell = () => this.notifications.showNotification({ status: 0 }, null, false);
    if (status === 0) this.injector.get(Connection).lost(tell);
    else tell();
  }

  private followFailure({ status, error }: HttpErrorResponse): void {
    if (status === FOUND && error?.RedirectAction) this.leaveFor(error.RedirectAction);
    if (SERVER_FAILURES.includes(status)) {
      const isSignedIn = this.injector.get(Globals).currentUserSettingsVm?.CurrentLoggedInUserId;
      this.leaveFor(isSignedIn ? 'Core/Error/Exception' : 'Error/Exception');
    }
    this.navigation.navigateToLoginIfNotAuthorized(status);
  }

  private fetch<Data>(request: GetRequest): Observable<JsonActionResult<Data>> {
    return this.send(request, () =>
      this.http.get<JsonActionResult<Data>>(this.getServiceUrlWithParams(request), {
        ...optionsOf(request),
        params: new HttpParams({ fromObject: request.params, encoder: QUERY_ENCODER }),
      }),
    );
  }

  private send<Data>(request: RequestBase, call: () => Observable<JsonActionResult<Data>>): Observable<JsonActionResult<Data>> {
    const name = request.serviceWithMethodName;
    const madeIn = this.turn.value;
    return defer(() => {
      // One that waited for its turn while its person signed out must not go in the next one's name.
      if (this.turn.value !== madeIn) return EMPTY;
      this.setTimeStart(name);
      return call();
    }).pipe(
      tap(() => this.logSuccess(name)),
      // Callers read `ResultData` of whatever comes.
      map((result) => filledAnswer(result ?? ({} as JsonActionResult<Data>))),
      catchError((failure) =>
        this.handleError(failure, name, request instanceof GetRequest && !request.changesData, request.isUnasked),
      ),
    );
  }

  private leaveFor(page: string): void {
    void this.navigation.navigate(page);
    void closeOpenDialogs(this.injector);
  }
}

function optionsOf(request: RequestBase): { headers: HttpHeaders; context: HttpContext } {
  return {
    headers: (request.headers ?? []).reduce((all, { Key, Value }) => all.set(Key, String(Value)), new HttpHeaders()),
    context: new HttpContext()
      .set(requestFlags.displayBlockUI, request.displayBlockUI)
      .set(requestFlags.displayNotification, request.displayNotification)
      .set(requestFlags.changesData, request.changesData)
      .set(requestFlags.backgroundTask, request.backgroundTask)
      .set(requestFlags.entry, request.entry),
  };
}

/** The HTTP client sends a text as it is; the service reads JSON. */
function bodyOf({ postDto }: PostRequest): unknown {
  return typeof postDto === 'string' ? JSON.stringify(postDto) : postDto;
}

/** A method that has no file to give answers a result record in its place. */
function refusalIn({ body, headers }: HttpResponse<ArrayBuffer>): JsonActionResult | null {
  if (!body || headers.has('Content-Disposition') || !headers.get('Content-Type')?.includes('json')) return null;
  const answer = JSON.parse(new TextDecoder().decode(body));
  return typeof answer?.Type === 'string' && 'Message' in answer ? answer : null;
}

function fileOf(response: HttpResponse<ArrayBuffer>): DownloadedFile {
  const body = response.body ?? new ArrayBuffer(0);
  return {
    body,
    blob: new Blob([body], { type: response.headers.get('Content-Type') ?? '' }),
    fileName: fileNameOf(response.headers.get('Content-Disposition')),
  };
}

function messageOf(failure: unknown): string {
  if (!(failure instanceof HttpErrorResponse)) return failure instanceof Error ? failure.message : String(failure);
  const body = failure.error ?? '';
  return `${failure.status} - ${failure.statusText ?? ''} ${typeof body === 'object' ? JSON.stringify(body) : body}`;
}
