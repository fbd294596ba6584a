import { NotificationSettingType } from '@app/admin/records/notification-settings';
import { Constants } from '@app/core/constants/constants';
import { accessTo, mayDo } from '../account/access';
import { users } from '../account/records';
import { wantsPush } from '../admin/notification-settings';
import { ChurchService } from '../admin/records';
import { pushTo } from '../communication/push';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { fullName } from '../people/names';
import { Person } from '../people/records';
import { isInScope } from '../people/scope';
import { accessSettingsOf } from './church-info';

const { Constructs, Permissions } = Constants.Security;
const { Member, MemberRequests } = Constants.Actions.Core;

const TITLE: Text = { en: 'Member Registration', ar: 'تسجيل الأعضاء' };
const SIGNED_UP: Text = { en: '{name} has signed up.', ar: 'تسجيل جديد: {name}' };

/** Tells the staff who were chosen for it, as long as they look after the member area and may see the person. */
export function tellOfRegistration(call: Call, person: Readonly<Person>, service: Readonly<ChurchService>): void {
  const { store } = call;
  const page = person.IsPendingApproval ? MemberRequests.pageUrl : dashboardOverList(person);
  const chosen = accessSettingsOf(store, service.Id).SelectedUsersForRegistrationNotifications;
  for (const user of store.all(users)) {
    const access = accessTo(store, user, service, false);
    if (!access || !mayDo(access.role, Constructs.MemberAccess, Permissions.Read) || !isInScope(person, access)) continue;
    if (!chosen?.includes(user.Id)) continue;
    if (!wantsPush(store, user.Id, service, NotificationSettingType.MemberRegistration)) continue;
    pushTo(store, user, {
      Title: call.say(TITLE),
      Text: call.say(SIGNED_UP, { name: fullName(person.Name, service) }),
      Url: `/${service.Id}${page}`,
      IsSystem: true,
    });
  }
}

/** A person's dashboard is a dialog and has no address of its own: it opens over the people list. */
function dashboardOverList({ Id }: Readonly<Person>): string {
  return `${Member.pageUrl}(modal:MemberDashboard/${encodeURIComponent(`${Member.getMemberDashboardUrl}/${Id}`)})`;
}
