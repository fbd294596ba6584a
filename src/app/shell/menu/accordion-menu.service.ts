import { Injectable } from '@angular/core';
import { Actions } from '@app/core/constants/actions';
import { KeyValue } from '@app/core/data/key-value';
import { MenuAccordion } from './menu-accordion';

const { Core, Account, MemberAccess, Blog, Elections, Confession } = Actions;

/** Each group of the menu and a part of its pages' addresses; the first that occurs in an address counts. */
const PAGES: readonly [MenuAccordion, string][] = [
  [MenuAccordion.Contributions, Core.Contributions.pageUrl],
  [MenuAccordion.Users, Account.Users.usersPageUrl],
  [MenuAccordion.Users, Account.Users.UserRolePageUrl],
  [MenuAccordion.Settings, Core.Settings.pageUrl],
  [MenuAccordion.Settings, Core.Integration.integrationsListPageUrl],
  [MenuAccordion.Settings, Account.ChangePassword.changePasswordUrl],
  [MenuAccordion.Settings, Core.Settings.notificationsSettingPageUrl],
  [MenuAccordion.Settings, Core.Settings.manageMemberFieldPageUrl],
  [MenuAccordion.Settings, Core.Settings.churchesPageUrl],
  [MenuAccordion.Settings, Core.Settings.toolsPageUrl],
  [MenuAccordion.Settings, Core.Import.pageUrl],
  [MenuAccordion.Settings, Core.Member.mergeMember],
  [MenuAccordion.Settings, MemberAccess.payments],
  [MenuAccordion.MemberAccess, Core.MemberAccess.pageUrl],
  [MenuAccordion.MemberAccess, Blog.pageUrl],
  [MenuAccordion.MemberAccess, Elections.listElections],
  [MenuAccordion.Confessions, Confession.Confessions.confessionPageUrl],
  [MenuAccordion.Confessions, Confession.confessionsWaiting.pageUrl],
  [MenuAccordion.Confessions, Confession.SpiritualExercise.pageUrl],
];

/** Which group of the menu a page belongs to. */
@Injectable({ providedIn: 'root' })
export class AccordionMenuService {
  accordionPagesUrls(): KeyValue<MenuAccordion, string>[] {
    return PAGES.map(([accordion, url]) => new KeyValue(accordion, url));
  }
}
