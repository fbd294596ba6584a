export { ContributionListFundsComponent } from './giver/contribution-list-funds.component';
export { GivingMemberViewComponent } from './giver/giving-member-view.component';
export { MemberContributionsComponent } from './person/member-contributions.component';
export { GivingTabComponent } from './person/giving-tab.component';
