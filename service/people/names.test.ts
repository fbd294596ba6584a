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
