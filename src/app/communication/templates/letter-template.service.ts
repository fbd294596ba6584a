import { Injectable } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { wholePlaceholders } from '@app/shared/editor/whole-placeholders';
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

  /** A template that was stored long ago may be sent as it is, without a change in the editor. */
  editTemplate(id: number): Observable<LetterTemplateDto | null> {
    const whole = (one: LetterTemplateDto | null) => one && { ...one, Template: wholePlaceholders(one.Template ?? '') };
    return this.getResultData<LetterTemplateDto | null>(`GetTemplate/${id}`).pipe(map(whole));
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
