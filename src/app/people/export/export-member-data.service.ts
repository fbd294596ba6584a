import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { DownloadedFile } from '@app/core/data/downloaded-file';
import type { BulkFields } from '@app/shared/list-page/bulk-operation.service';
import type { MemberPrintDto } from './member-print-dto';

/** Print records come without a result record; a refusal comes as one, and so has no `Data`. */
export interface PrintAnswer {
  Data?: MemberPrintDto[];
}

@Injectable({ providedIn: 'root' })
export class ExportMemberDataService extends BaseApiService {
  constructor() {
    super('ExportMemberDataService', '');
  }

  exportMembers(url: string, filter: BulkFields): void {
    this.donwloadFile(url, filter);
  }

  /** Null when they are refused, which a message says. */
  getLetters(url: string, filter: BulkFields): Observable<DownloadedFile | null> {
    return this.dataService.getFile(this.createPostRequest(url, filter));
  }

  membersBulkOperation(url: string, filter: Partial<BulkFields>): Observable<PrintAnswer> {
    return this.postResult(url, filter) as Observable<PrintAnswer>;
  }
}
