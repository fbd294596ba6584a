import { Actions, AppURLs } from '@app/core/constants/actions';
import type { Links } from '@app/core/settings/settings';

/** By this attribute the tour finds what it points at; its values stand in the menu and on the dashboard. */
export const MAIN_TOUR_SELCTOR = 'data-as';

/** A click that the tour makes for the user: a page of the menu, or a group of the menu that opens or closes. */
export type TourClick = { page: string } | { group: string; isOpen: boolean };

export interface TourButton {
  text: string;
  cssClass: string;
  action: 'next' | 'back' | 'exit';
}

export interface TourStep {
  /** The value of the marked element; without one the step stands in the middle of the page. */
  target?: string;
  /** The group of the menu that holds the target; a menu that shows only its icons has just the group. */
  group?: string;
  side?: 'start' | 'end';
  title: string;
  /** For "Step {count}". */
  count?: number;
  text: string;
  /** The article of the help centre that tells more. */
  article?: keyof Links;
  buttons?: readonly TourButton[];
  /** What is clicked on the way to the neighbouring steps. */
  next?: readonly TourClick[];
  back?: readonly TourClick[];
}

const PAGES = {
  dashboard: AppURLs.CoreUrls.DashboardUrl,
  settings: Actions.Core.Settings.pageUrl,
  memberFields: '/Core/ManageMemberFields',
  tools: `/${Actions.Core.Settings.toolsPageUrl}`,
  usersRoles: '/Account/UsersRoles',
} as const;

const GROUPS = { settings: 'settings-expansion-panel-header', usersRoles: 'users-roles-expansion-panel-header' } as const;

const settings = (isOpen: boolean): TourClick => ({ group: GROUPS.settings, isOpen });
const usersRoles = (isOpen: boolean): TourClick => ({ group: GROUPS.usersRoles, isOpen });
const page = (name: keyof typeof PAGES): TourClick => ({ page: PAGES[name] });

export const WALKING: readonly TourButton[] = [
  { text: 'tourGuide.exit', cssClass: 'btn-link', action: 'exit' },
  { text: 'common.back', cssClass: 'btn-outline-primary', action: 'back' },
  { text: 'common.next', cssClass: 'btn-primary', action: 'next' },
];

export const tourSteps: readonly TourStep[] = [
  {
    title: 'tourGuide.welcomeToVerezezo',
    text: 'tourGuide.joinTour',
    buttons: [
      { text: 'common.No', cssClass: 'btn-outline-primary data-cy-close-tour', action: 'exit' },
      { text: 'common.Yes', cssClass: 'btn-primary', action: 'next' },
    ],
  },
  { target: PAGES.dashboard, title: 'tourGuide.checkOutDashboard', text: 'tourGuide.accountDashboard' },
  { target: 'pn-widget-btn', side: 'start', title: 'dashboardPage.manageWidgets', text: 'tourGuide.clickManageWidgets' },
  {
    title: 'tourGuide.configureVerezezo',
    text: 'tourGuide.getVerezezoAccountUp',
    next: [settings(true), page('settings')],
  },
  {
    target: PAGES.settings,
    group: GROUPS.settings,
    title: 'tourGuide.stepCount',
    count: 1,
    text: 'tourGuide.customizeYourAccount',
    article: 'settingsArticle',
    back: [settings(false), page('dashboard')],
    next: [page('memberFields')],
  },
  {
    target: PAGES.memberFields,
    group: GROUPS.settings,
    title: 'tourGuide.stepCount',
    count: 2,
    text: 'tourGuide.chooseProfileFields',
    article: 'memberFieldsArticle',
    back: [page('settings')],
    next: [page('tools')],
  },
  {
    target: PAGES.tools,
    group: GROUPS.settings,
    title: 'tourGuide.stepCount',
    count: 3,
    text: 'tourGuide.importDataToolsMenu',
    article: 'importArticle',
    back: [page('memberFields')],
    next: [settings(false), usersRoles(true), page('usersRoles')],
  },
  {
    target: PAGES.usersRoles,
    group: GROUPS.usersRoles,
    title: 'tourGuide.stepCount',
    count: 4,
    text: 'tourGuide.configureRolesAndPermissions',
    article: 'rolesArticle',
    back: [usersRoles(false), settings(true), page('tools')],
  },
  {
    title: 'tourGuide.thanksForTour',
    text: 'tourGuide.startUsingVerezezo',
    buttons: [{ text: 'tourGuide.iAmReady', cssClass: 'btn-primary', action: 'next' }],
  },
];
