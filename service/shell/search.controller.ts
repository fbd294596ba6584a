import { Constants } from '@app/core/constants/constants';
import { Controller, get, may } from '../framework/method';
import { fullName } from '../people/names';
import { currentPeople } from '../people/scope';
import { searchTest } from '../people/search';

const { Constructs, Permissions } = Constants.Security;
const MOST_RESULTS = 10;

export const searchController: Controller = {
  QuickSearch: get(may(Constructs.Members, Permissions.Read), (call) => {
    const isFound = searchTest(call.text('input'), call.churchService);
    return currentPeople(call.store, call.access!)
      .filter(isFound)
      .slice(0, MOST_RESULTS)
      .map((person) => ({
        Title: fullName(person.Name, call.churchService),
        Details: [person.Mobile, person.Email].filter(Boolean).join(' · '),
        PhotoPath: person.PhotoPath,
        Link: `${Constants.Actions.Core.Member.getMemberDashboardUrl}/${person.Id}`,
      }));
  }),
};
