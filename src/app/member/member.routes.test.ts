import { LocationUtility } from '@app/core/navigation/location.utility';
import { memberRoutes } from './member.routes';

// `pages` itself is no page: each page of cards lies below it.
const addresses = memberRoutes.map(({ path }) => (path === 'pages' ? 'pages/x1' : path));

test.each(addresses)("%s is a church's page: NEEDS_SERVICE_ID knows its address", (address) => {
  expect(new LocationUtility().addServiceIdWhereNeeded(`/${address}`, '42')).toBe(`/42/${address}`);
});
