export { ContributionListFundsComponent } from './giver/contribution-list-funds.component';
export { GivingMemberViewComponent } from './giver/giving-member-view.component';
export { GivingTabComponent } from './person/giving-tab.component';
