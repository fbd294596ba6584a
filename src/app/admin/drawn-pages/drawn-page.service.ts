import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';

/** The only pages whose markup is taken as it comes, with its scripts. */
export type DrawnPath = 'Admin/Index' | 'Admin/ChurchServices' | 'Core/Import';

export class DrawnPageService extends BaseApiService {
  markupOf(path: DrawnPath): Observable<string | null> {
    return this.getResultData(path);
  }
}
