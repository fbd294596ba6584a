import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { FormBuilderEditVm, FormBuilderInitVm, FormDto, SavedForm } from '../records/form-records';

@Injectable()
export class FormBuilderService extends BaseApiService {
  constructor() {
    super('FormBuilderService', 'Core/Form');
  }

  initForm(): Observable<FormBuilderInitVm | null> {
    return this.getResultData('InitForm');
  }

  getFormData(id: number): Observable<FormBuilderEditVm | null> {
    return this.getResultData('EditFormData', { id });
  }

  saveForm(form: FormDto): Observable<JsonActionResult<SavedForm | null>> {
    return this.postResult('SaveForm', form);
  }
}
