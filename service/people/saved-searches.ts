import { Constants } from '@app/core/constants/constants';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { kind, Stored } from '../framework/store';
import { Text } from '../framework/text';

const { Constructs, Permissions } = Constants.Security;

/** Criteria of the people page that the staff of a church service keep under a name. */
interface SavedSearch extends Stored {
  ChurchServiceId: number;
  Name: string;
  /** Handed back to the page as they came. */
  Parameters: unknown;
}

const searches = kind<SavedSearch>('savedSearch');

const NO_NAME: Text = { en: 'Please give the search a name.', ar: 'من فضلك أدخل اسمًا للبحث.' };

/** The newest first. */
export function savedSearches({ store, churchService }: Call): Readonly<SavedSearch>[] {
  return store
    .all(searches)
    .filter((search) => search.ChurchServiceId === churchService.Id)
    .toReversed();
}

export const reportController: Controller = {
  Create: post(may(Constructs.Members, Permissions.AdvancedSearch), (call) => {
    const { Name, Parameters } = call.read(is.record({ Name: is.text(), Parameters: is.json() }));
    if (!Name) throw new Refusal(NO_NAME);
    return call.store.add(searches, { ChurchServiceId: call.churchService.Id, Name, Parameters }).Id;
  }),

  Delete: post(may(Constructs.Members, Permissions.AdvancedSearch), (call) => {
    const search = savedSearches(call).find((one) => one.Id === call.id);
    if (search) call.store.remove(searches, search.Id);
    return search !== undefined;
  }),
};
