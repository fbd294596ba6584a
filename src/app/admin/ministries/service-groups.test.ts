import { ServiceType } from '@app/core/enums/enums';
import type { UserChurchServiceDto } from '../records/ministry';
import { blocksBelow } from './service-groups';

const { Diocese, Church, Ministry } = ServiceType;
const node = (ChurchServiceName: string, ServiceType: ServiceType, ...ChildrenChurchServices: UserChurchServiceDto[]) =>
  ({ ChurchServiceName, ServiceType, ChildrenChurchServices }) as UserChurchServiceDto;

it.each([
  [
    'the fourth level is listed with the third, the fifth nowhere',
    node('T', Church, node('A', Ministry, node('B', Ministry, node('C', Ministry, node('D', Ministry))), node('E', Ministry))),
    ['ABEC'],
  ],
  [
    'a diocese lists churches before ministries',
    node('T', Diocese, node('M', Ministry), node('C', Church), node('D', Diocese)),
    ['C', 'M'],
  ],
  ['a church lists no childless church', node('T', Church, node('C', Church), node('M', Ministry)), ['M']],
])('%s', (_, top, expected) => {
  expect(blocksBelow(top).map(({ cards }) => cards.map((card) => card.ChurchServiceName).join(''))).toEqual(expected);
});
