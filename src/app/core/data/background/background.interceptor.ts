import { HttpEvent, HttpHandlerFn, HttpHeaders, HttpParams, HttpRequest, HttpResponse } from '@angular/common/http';
import { inject, Injectable, Injector } from '@angular/core';
import { Observable, of } from 'rxjs';
import { PnNavigation } from '../../navigation/pn-navigation';
import { ErrorReporter } from '../../reporting/error-reporter';
import { environment } from '../../settings/environment';
import { TranslateService } from '../../translate/translate.service';
import { NotificationsUtility, ToastOptions, ToastType } from '../../utilities/notifications.utility';
import { JsonActionResult, JsonActionResultMode } from '../json-action-result';
import { requestFlags } from '../request-flags';
import { RequestMarks } from '../request-marks';
import { BackgroundTask, RunningBackgroundTasksService } from './running-background-tasks.service';

const SCRIPT = 'assets/js/web-workers/background.worker.js';
const WORKER_ERROR = 'workerError';
/** The session had ended, so nothing was done. */
const SIGNED_OUT = 'signedOut';

/** Stays until the program or the person closes it. */
const LASTING: ToastOptions = { timeOut: 0, extendedTimeOut: 0 };

interface WorkerAnswer {
  taskId: string;
  result: JsonActionResult;
}

/** Hands tasks that may run long to a worker and answers at once, so that the person can move on. */
@Injectable({ providedIn: 'root' })
export class BackgroundInterceptor extends NotificationsUtility {
  readonly isWorkerSupported = typeof Worker !== 'undefined';

  private readonly injector = inject(Injector);
  private readonly tasks = inject(RunningBackgroundTasksService);
  private ownWorker?: Worker;

  get worker(): Worker {
    return (this.ownWorker ??= this.startWorker());
  }

  intercept(request: HttpRequest<unknown>, next: HttpHandlerFn): Observable<HttpEvent<unknown>> {
    const task = request.context.get(requestFlags.backgroundTask);
    if (!task || !this.isWorkerSupported || !task.condition()) return next(request);
    const message = this.textOf(task.message);
    const id = this.tasks.addWorkerTask({ request, message, notification: this.showWorking(message) });
    this.worker.postMessage({
      id,
      method: request.method,
      url: request.urlWithParams,
      headers: joinedValues(request.headers),
      body: JSON.parse(String(request.serializeBody() ?? 'null')),
      params: joinedValues(request.params),
    });
    return of(new HttpResponse({ body: handedOver(id) }));
  }

  private startWorker(): Worker {
    const worker = new Worker(environment.rootFilesPath + SCRIPT);
    worker.addEventListener('message', ({ data }: MessageEvent<WorkerAnswer>) => this.finish(data));
    // A worker that can't run answers nobody, so the next task starts another.
    worker.addEventListener('error', ({ message = SCRIPT }) => {
      this.ownWorker = undefined;
      const result = { Type: 'error', DebugMessage: WORKER_ERROR, Message: `While Fetch: ${message}` } as JsonActionResult;
      for (const { id } of this.tasks.$workerTasks.value) this.finish({ taskId: id, result });
    });
    return worker;
  }

  private finish({ taskId, result }: WorkerAnswer): void {
    const task = this.tasks.getWorkerTask(taskId);
    if (!task) return;
    if (task.notification) this.clearNotification(task.notification);
    this.tasks.removeWorkerTask(taskId);
    const isRefused = result.DebugMessage === SIGNED_OUT;
    const isAnswered = !isRefused && result.DebugMessage !== WORKER_ERROR;
    // What was written for the task comes back to the page.
    if (isRefused) this.injector.get(PnNavigation).navigateToLoginIfNotAuthorized(401, true);
    if (!isAnswered) {
      this.injector.get(RequestMarks).gotNoAnswer(task.request);
      this.injector.get(ErrorReporter).report(`WorkerError - ${result.Message}`);
      result.Message = this.textOf('common.requestFailed');
    }
    const ended = task.request.context.get(requestFlags.backgroundTask)?.ended;
    if (isAnswered || !ended) this.showCompleted(task, result);
    ended?.(isAnswered || isRefused ? result : null);
  }

  private showWorking(message: string): BackgroundTask['notification'] {
    return this.showMessage(message, 'attention', {
      ...LASTING,
      title: this.textOf('common.inProgress'),
      hint: this.textOf('common.hintLongRunningTask'),
      foldable: true,
    });
  }

  /** A task that ends without a message still says that it has ended. */
  private showCompleted({ request }: BackgroundTask, result: JsonActionResult): void {
    if (!request.context.get(requestFlags.displayNotification)) return;
    const options = { ...LASTING, closeLabel: this.textOf('home.dismiss') };
    const toast = this.showNotification(result, null, false, options);
    if (!toast) this.showMessage('', result.Type as ToastType, options);
  }

  private textOf(key: string): string {
    return this.injector.get(TranslateService).instant(key);
  }
}

function handedOver(taskId: string): JsonActionResult {
  return {
    DebugMessage: null,
    JsonActionResultMode: JsonActionResultMode.Default,
    Message: '',
    OpenInModal: false,
    RedirectAction: null,
    ResultData: null,
    Type: 'success',
    WebWorkerTaskId: taskId,
  };
}

function joinedValues(named: HttpHeaders | HttpParams): Record<string, string> {
  return Object.fromEntries(named.keys().map((name) => [name, (named.getAll(name) ?? []).join(',')]));
}
