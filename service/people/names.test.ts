import { Address } from '@app/core/constants/fields';
import { MemberNameDisplayMode } from '@app/core/enums/enums';
import { ChurchService } from '../admin/records';
import { fullName } from './names';

const { FirstLast, LastFirst, LastFirstMiddle } = MemberNameDisplayMode;

it.each([
  ['Mary', 'Grant', FirstLast, 'Mary Grant'],
  ['Mary', 'Grant', LastFirst, 'Grant, Mary'],
  ['伟', '王', LastFirst, '王伟'],
  ['伟', '王', LastFirstMiddle, '王伟'],
  ['伟', '王', FirstLast, '伟王'],
  ['David', '王', LastFirst, '王, David'],
])('%s and %s in the order %s: "%s"', (FirstName, SecondName, MemberNameDisplayMode, expected) => {
  const service = { MemberNameDisplayMode, EnableNativeName: false } as ChurchService;
  expect(fullName({ FirstName, SecondName, ThirdName: '', FourthName: '' }, service)).toBe(expected);
});

it('keeps all four names in their order in Egypt', () => {
  const service = {
    MemberNameDisplayMode: LastFirst,
    EnableNativeName: false,
    CountryId: Address.egyptCountryId,
  } as ChurchService;
  const name = { FirstName: 'مينا', SecondName: 'مجدي', ThirdName: 'يوسف', FourthName: 'سامي' };
  expect(fullName(name, service)).toBe('مينا مجدي يوسف سامي');
  expect(fullName({ ...name, ThirdName: '', FourthName: '' }, service)).toBe('مينا مجدي');
});
