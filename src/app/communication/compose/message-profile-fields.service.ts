import { inject, Injectable } from '@angular/core';
import { FieldType } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import type { PlaceholderField } from '../records/communication-records';

const HEADINGS: Record<FieldType, string> = {
  [FieldType.Member]: 'usersRoles.fields',
  [FieldType.Form]: 'usersRoles.formField',
  [FieldType.Contribution]: 'contributions.contributions',
};

@Injectable({ providedIn: 'root' })
export class MessageProfileFieldsService {
  private readonly translate = inject(TranslateService);

  /** The fields under their headings, after a first entry that chooses none. */
  getMemberFields(fields: readonly PlaceholderField[]): PlaceholderField[] {
    const none = { Key: '', Description: '', Value: this.translate.instant('messagePage.newMessageModal.chooseFromList') };
    const headingOf = (field: PlaceholderField) => this.translate.instant(HEADINGS[field.FieldType ?? FieldType.Member]);
    return [none, ...fields.map((field) => ({ ...field, groupingName: field.groupingName ?? headingOf(field) }))];
  }
}
