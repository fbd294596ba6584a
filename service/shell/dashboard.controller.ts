import { Constants } from '@app/core/constants/constants';
import { byStart } from '../follow-up/rows';
import { visibleFollowUps } from '../follow-up/scope';
import { Call } from '../framework/call';
import { timeText } from '../framework/days';
import { Controller, get, may, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { kind, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { groups, people, Person } from '../people/records';
import { currentPeople } from '../people/scope';
import { mayOpen } from './menu';

const { Constructs, Permissions } = Constants.Security;
const { Report, Member } = Constants.Actions.Core;

/** The cards that a user took off the dashboard of a church service. */
interface HiddenWidgets extends Stored {
  UserId: number;
  ChurchServiceId: number;
  Widgets: string[];
}

const hiddenWidgets = kind<HiddenWidgets>('hiddenWidgets');

interface Widget {
  title: Text;
  text: Text;
  page: string;
  count: (everybody: readonly Readonly<Person>[], call: Call) => number;
}

const thisMonth = (call: Call) => call.today.slice(0, 7);

/** The statistic cards of the dashboard, by the name under which a user's choice is kept. */
const widgets: Record<string, Widget> = {
  people: {
    title: { en: 'People', ar: 'الأشخاص' },
    text: { en: 'in all', ar: 'الإجمالي' },
    page: Member.pageUrl,
    count: (everybody) => everybody.length,
  },
  newPeople: {
    title: { en: 'New People', ar: 'أشخاص جدد' },
    text: { en: 'this month', ar: 'هذا الشهر' },
    page: `${Member.pageUrl}?Created=ThisMonth`,
    count: (everybody, call) => everybody.filter((person) => person.CreatedOn.startsWith(thisMonth(call))).length,
  },
  birthdays: {
    title: { en: 'Birthdays', ar: 'أعياد الميلاد' },
    text: { en: 'this month', ar: 'هذا الشهر' },
    page: Report.Birthday.pageUrl,
    count: (everybody, call) => everybody.filter((person) => person.Birthdate?.slice(5, 7) === call.today.slice(5, 7)).length,
  },
  baptisms: {
    title: { en: 'Baptisms', ar: 'المعموديات' },
    text: { en: 'this year', ar: 'هذا العام' },
    page: `${Member.pageUrl}?Baptism=ThisYear`,
    count: (everybody, call) => everybody.filter((person) => person.BaptismDate?.startsWith(call.today.slice(0, 4))).length,
  },
  families: {
    title: { en: 'Families', ar: 'العائلات' },
    text: { en: 'in all', ar: 'الإجمالي' },
    page: Report.family,
    count: (everybody) => new Set(everybody.map((person) => person.FamilyId).filter(Boolean)).size,
  },
  groups: {
    title: { en: 'Groups', ar: 'المجموعات' },
    text: { en: 'in all', ar: 'الإجمالي' },
    page: '/Core/Group',
    count: (_, { store, churchService }) =>
      store.all(groups).filter((group) => group.ChurchServiceId === churchService.Id).length,
  },
};

const widgetChoices = is.list(is.record({ Widget: is.text(), IsShown: is.flag }));

export const dashboardController: Controller = {
  ListFollowUp: get(may(Constructs.FollowUp, Permissions.Read, Permissions.readMine, Permissions.readCreatedByMe), (call) =>
    visibleFollowUps(call)
      .filter((one) => one.FollowerId === call.user.MemberId)
      .filter((one) => !one.IsDone && one.Date.startsWith(thisMonth(call)))
      .sort(byStart)
      .map(({ Id, MemberId, Date: day, StartTime }) => {
        const person = call.store.get(people, MemberId);
        return {
          Id,
          MemberId,
          MemberFullName: person ? fullName(person.Name, call.churchService) : '',
          MemberMobile: (readableFields(call)('Mobile') && person?.Mobile) || '',
          Date: day,
          StartTimeString: StartTime.endsWith('T00:00') ? '' : timeText(new Date(StartTime), call.language),
        };
      }),
  ),

  GetDashboardWidgets: get(signedIn, (call) => {
    const hidden = hiddenOf(call)?.Widgets ?? [];
    const everybody = currentPeople(call.store, call.access!);
    return Object.entries(widgets).map(([Widget, { title, text, page, count }]) => ({
      WidgetTitle: call.say(title),
      Model: { Widget, IsShown: !hidden.includes(Widget) },
      CardValue: {
        CardTitle: call.say(title),
        CardText: call.say(text),
        CardValue: count(everybody, call),
        Class: '',
        Currency: '',
        PageUrl: mayOpen(call.access!.role, false, page) ? page : '',
        PercentageValue: 0,
        SecondValue: null,
        SecondText: '',
        SecondPageUrl: '',
      },
    }));
  }),

  ShowHideWidgets: post(signedIn, (call) => {
    const choices = call.read(widgetChoices).filter(({ Widget }) => Object.hasOwn(widgets, Widget));
    const stored = hiddenOf(call);
    const names = new Set(stored?.Widgets);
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
