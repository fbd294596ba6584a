import { MapPersonItem, markersOf } from './people-markers';

const person = (
  FullName: string,
  FormattedAddress: string | null,
  Latitude: number | null = null,
  Longitude: number | null = null,
) => ({ FullName, FormattedAddress, Latitude, Longitude }) as MapPersonItem;

it('puts people who live together at one marker, and nobody without an address into a stranger’s home', () => {
  const markers = markersOf([
    person('Mary', '', 38.8, -77.1),
    person('Mark', '5 King Street', 38.8, -77.2),
    person('Luke', 'Somewhere else', 38.8, -77.1),
    person('John', '5 King Street'),
    person('Anna', '9 Duke Street'),
    person('Ruth', '9 Duke Street'),
    person('Noah', '9 DUKE STREET'),
    person('Adam', ''),
    person('Eve', null),
  ]);
  expect(markers.map(({ label, lat, lng, members }) => [label, lat, lng, members.length])).toEqual([
    ['Mary', 38.8, -77.1, 2],
    ['Mark', 38.8, -77.2, 2],
    ['Anna', undefined, undefined, 2],
    ['Noah', undefined, undefined, 1],
  ]);
});
