import type { HttpEvent } from '@angular/common/http';
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { KeyValue } from '@app/core/data/key-value';
import type { PostRequest } from '@app/core/data/post-request';

/** Sends files to one method of the service. Each uploader and each editor has its own. */
@Injectable()
export class UploaderService extends BaseApiService {
  private actionUrl = '';

  constructor() {
    super('UploaderService', '');
  }

  /** `actionUrl`: the whole path of the method, such as "Core/Member/UploadFile". */
  init(actionUrl: string): void {
    this.actionUrl = actionUrl;
  }

  /** The page waits; the caller shows the result. */
  upload(file: File): Observable<JsonActionResult> {
    return this.dataService.post(this.requestFor(file));
  }

  /** The page stays in use and can show how far the file has come. */
  uploadWithProgress(file: File, fields: Record<string, unknown> = {}): Observable<HttpEvent<JsonActionResult>> {
    return this.dataService.upload(Object.assign(this.requestFor(file, fields), { displayBlockUI: false }));
  }

  private requestFor(file: File, fields: Record<string, unknown> = {}): PostRequest<FormData> {
    const form = new FormData();
    form.append('files', file, file.name);
    for (const [name, value] of Object.entries(fields)) form.append(name, String(value));
    const request = this.createPostRequest(this.actionUrl, form);
    request.displayNotification = false;
    // The browser writes the border between the parts of the form into the content type.
    request.headers = [new KeyValue('content-type-bypass', 'true')];
    return request;
  }
}
