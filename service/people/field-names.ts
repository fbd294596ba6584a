import { MemberFieldConfiguration } from '@app/core/state/member-fields';
import { Call } from '../framework/call';
import { screenName } from '../framework/screen-names';

/** What a field is called in headings, choices and messages: as the person's form calls it. */
export function fieldName(
  call: Call,
  { IsCustomField, ColumnKeyString, FieldConfigurationDto }: MemberFieldConfiguration,
): string {
  return IsCustomField ? FieldConfigurationDto.Alias : (screenName(call.language, ColumnKeyString) ?? ColumnKeyString);
}
