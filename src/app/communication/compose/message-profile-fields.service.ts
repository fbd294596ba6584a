import { inject, Injectable } from '@angular/core';
import { FieldType } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import type { PlaceholderField } from '../records/communication-records';

@Injectable({ providedIn: 'root' })
export class MessageProfileFieldsService {
  private readonly translate = inject(TranslateService);

  /** The fields under their headings, after a first entry that chooses none. */
  getMemberFields(fields: readonly PlaceholderField[]): PlaceholderField[] {
    const none = { Key: '', Description: '', Value: this.translate.instant('messagePage.newMessageModal.chooseFromList') };
    const headingOf = (field: PlaceholderField) =>
      this.translate.instant(field.FieldType === FieldType.Form ? 'usersRoles.formField' : 'usersRoles.fields');
    return [none, ...fields.map((field) => ({ ...field, groupingName: headingOf(field) }))];
  }
}
