import { Constants } from '@app/core/constants/constants';
import { Controller, get, may } from '../framework/method';
import { readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { currentPeople } from '../people/scope';
import { searchTest } from '../people/search';

const { Constructs, Permissions } = Constants.Security;
const MOST_RESULTS = 10;

export const searchController: Controller = {
  QuickSearch: get(may(Constructs.Members, Permissions.Read), (call) => {
    const isReadable = readableFields(call);
    const isFound = searchTest(call.text('input'), call.churchService, isReadable);
    return currentPeople(call.store, call.access!)
      .filter(isFound)
      .slice(0, MOST_RESULTS)
      .map((person) => ({
        Title: fullName(person.Name, call.churchService),
        Details: [isReadable('Mobile') && person.Mobile, isReadable('Email') && person.Email].filter(Boolean).join(' · '),
        PhotoPath: isReadable('Photo') ? person.PhotoPath : '',
        Link: `${Constants.Actions.Core.Member.getMemberDashboardUrl}/${person.Id}`,
      }));
  }),
};
