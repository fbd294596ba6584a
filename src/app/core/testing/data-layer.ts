import { HttpTestingController, provideHttpClientTesting, TestRequest } from '@angular/common/http/testing';
import { EnvironmentProviders, Injector, Provider } from '@angular/core';
import { DeferBlockBehavior, TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { provideToastr } from 'ngx-toastr';
import { appInjector } from '../base/app-injector';
import type { JsonActionResult } from '../data/json-action-result';
import { provideDataLayer } from '../data/provide-data';

/** A server that the test plays. Requests are found by a part of their address. */
export class PlayedServer {
  private readonly controller = TestBed.inject(HttpTestingController);

  requests(part: string): TestRequest[] {
    return this.controller.match((request) => request.urlWithParams.includes(part));
  }

  /** The one open request to the address. */
  request(part: string): TestRequest {
    return this.controller.expectOne((request) => request.urlWithParams.includes(part));
  }

  /** Answers that request with a result record. */
  answer(part: string, ResultData: unknown = null, rest: Partial<JsonActionResult> = {}): TestRequest {
    const request = this.request(part);
    request.flush({ Type: 'success', Message: '', ResultData, ...rest });
    return request;
  }
}

/** The program's way to the server with the test at its other end. */
export function playServer(...providers: (Provider | EnvironmentProviders)[]): PlayedServer {
  TestBed.configureTestingModule({
    // What a page loads when there is time would arrive after the test.
    deferBlockBehavior: DeferBlockBehavior.Manual,
    providers: [
      provideRouter([]),
      provideDataLayer(),
      provideHttpClientTesting(),
      // A request that fails is told.
      provideTranslateService(),
      provideToastr(),
      ...providers,
    ],
  });
  appInjector.use(TestBed.inject(Injector));
  return new PlayedServer();
}

/**
 * Lets promises that stand between two steps come true, and in more turns a chain of them, such as a dialog's way out.
 * Milliseconds wouldn't do: a busy machine lets them pass without a turn.
 */
export async function settle(turns = 1): Promise<void> {
  for (let turn = 0; turn < turns; turn++) await new Promise((resolve) => setTimeout(resolve));
}
