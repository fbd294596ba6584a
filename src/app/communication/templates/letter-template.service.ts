import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import type { PlaceholderField } from '../records/communication-records';
import type { LetterTemplateDto, LetterTemplateType } from '../records/letter-template-records';

@Injectable({ providedIn: 'root' })
export class LetterTemplateService extends BaseApiService {
  constructor() {
    super('LetterTemplateService', 'Core/Letter');
  }

  listTemplates(type: LetterTemplateType, formId?: number | null): Observable<KeyValue<number, string>[] | null> {
    return this.getResultData('ListTemplates', { type, formId: formId ?? '' });
  }

  editTemplate(id: number): Observable<LetterTemplateDto | null> {
    return this.getResultData(`GetTemplate/${id}`);
  }

  /** Answers the template's id. */
  saveTemplate(template: LetterTemplateDto): Observable<JsonActionResult<number>> {
    return this.postResult('SaveTemplate', template);
  }

  deleteTemplate(id: number): Observable<JsonActionResult<unknown>> {
    return this.changeByGet(`DeleteTemplate/${id}`);
  }

  listMemberFields(formId?: number | null): Observable<PlaceholderField[] | null> {
    return this.getResultData('ListMemberFields', { formId: formId ?? '' });
  }
}
