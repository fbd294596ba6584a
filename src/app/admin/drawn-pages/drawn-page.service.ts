import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, map, type Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';

/** The only pages whose markup is taken as it comes, with its scripts. */
export type DrawnPath = 'Admin/Index' | 'Admin/ChurchServices' | 'Core/Import';

export class DrawnPageService extends BaseApiService {
  private readonly http = inject(HttpClient);
  private readonly notifications = inject(NotificationsUtility);

  markupOf(path: DrawnPath): Observable<string | null> {
    const url = this.dataService.getServiceUrl(this.createRequest(path));
    return this.http.get(url, { responseType: 'text' }).pipe(
      map((answer) => this.markupIn(answer)),
      catchError((failure) => this.dataService.handleError(failure, path)),
    );
  }

  /** The page itself, or a result record that holds it or says why there is none. */
  private markupIn(answer: string): string | null {
    if (!answer.trimStart().startsWith('{')) return answer;
    const result: JsonActionResult<string | null> = JSON.parse(answer);
    this.notifications.showNotification(result, null, false);
    return result.ResultData;
  }
}
