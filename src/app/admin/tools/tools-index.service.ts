import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { ReportLinkDto } from '@app/shared/link-groups/report-link.dto';

@Injectable({ providedIn: 'root' })
export class ToolsIndexService extends BaseApiService {
  constructor() {
    super('ToolsIndexService', 'Account');
  }

  getToolsLinks(): Observable<ReportLinkDto[] | null> {
    return this.getResultData('GetToolsLinks');
  }
}
