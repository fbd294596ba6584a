import { ControlType } from '@app/core/enums/enums';

export const NAME_PARTS = ['firstName', 'lastName', 'thirdName', 'fourthName'] as const;

export const ADDRESS_PARTS = [
  'AddressLine',
  'Directions',
  'AreaId',
  'AreaName',
  'Building',
  'CityId',
  'CityName',
  'CountryId',
  'CountryName',
  'Flat',
  'Floor',
  'ZipCode',
] as const;

/** Headers and descriptions are only read. */
export function takesAnswer(field: { ControlType: number }): boolean {
  return field.ControlType !== ControlType.header && field.ControlType !== ControlType.description;
}
