import { Constants } from '@app/core/constants/constants';
import { spokenTime } from '../events/occurrence-card';
import { byStart } from '../follow-up/rows';
import { visibleFollowUps } from '../follow-up/scope';
import { Call } from '../framework/call';
import { Controller, get, may, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { kind, Stored } from '../framework/store';
import { readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { people } from '../people/records';
import { HIDDEN_AT_FIRST, isWidget, widgetCards } from './widgets';

const { Constructs, Permissions } = Constants.Security;

/** The cards that a user took off the dashboard of a church service. */
interface HiddenWidgets extends Stored {
  UserId: number;
  ChurchServiceId: number;
  Widgets: string[];
}

const hiddenWidgets = kind<HiddenWidgets>('hiddenWidgets');

const widgetChoices = is.list(is.record({ Widget: is.text(), IsShown: is.flag }));

export const dashboardController: Controller = {
  ListFollowUp: get(may(Constructs.FollowUp, Permissions.Read, Permissions.readMine, Permissions.readCreatedByMe), (call) =>
    visibleFollowUps(call)
      .filter((one) => one.FollowerId === call.user.MemberId)
      .filter((one) => !one.IsDone && one.Date.startsWith(call.today.slice(0, 7)))
      .sort(byStart)
      .map(({ Id, MemberId, Date: day, StartTime }) => {
        const person = call.store.get(people, MemberId);
        return {
          Id,
          MemberId,
          MemberFullName: person ? fullName(person.Name, call.churchService) : '',
          MemberMobile: (readableFields(call)('Mobile') && person?.Mobile) || '',
          Date: day,
          StartTimeString: StartTime.endsWith('T00:00') ? '' : spokenTime(call, StartTime),
        };
      }),
  ),

  GetDashboardWidgets: get(signedIn, (call) => {
    const hidden = hiddenOf(call)?.Widgets ?? HIDDEN_AT_FIRST;
    return widgetCards(call).map(([Widget, CardValue]) => ({
      WidgetTitle: CardValue.CardTitle,
      Model: { Widget, IsShown: !hidden.includes(Widget) },
      CardValue,
    }));
  }),

  ShowHideWidgets: post(signedIn, (call) => {
    const choices = call.read(widgetChoices).filter(({ Widget }) => isWidget(Widget));
    const stored = hiddenOf(call);
    const names = new Set(stored?.Widgets ?? HIDDEN_AT_FIRST);
    for (const { Widget, IsShown } of choices) {
      if (IsShown) names.delete(Widget);
      else names.add(Widget);
    }
    const record = { UserId: call.user.Id, ChurchServiceId: call.churchService.Id, Widgets: [...names] };
    if (stored) call.store.save(hiddenWidgets, { ...record, Id: stored.Id });
    else call.store.add(hiddenWidgets, record);
    return choices;
  }),
};

function hiddenOf({ store, user, churchService }: Call): Readonly<HiddenWidgets> | undefined {
  return store.find(hiddenWidgets, (one) => one.UserId === user.Id && one.ChurchServiceId === churchService.Id);
}
