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
