/*
 * Lists the demo church's accounts as plain data, tying each user name to a default role and to
 * words that explain the account to a reader.
 */
import { DefaultRole } from '../account/default-roles';

export const DEMO_PASSWORD = 'Welcome-2026';

interface DemoAccount {
  UserName: string;
  role: DefaultRole;
  what: string;
}

/** Who can sign in to the demo church. */
export const demoAccounts: readonly DemoAccount[] = [
  { UserName: 'admin@demo.church', role: 'owner', what: 'the account owner, who may do everything' },
  { UserName: 'leader@demo.church', role: 'groupLeader', what: 'the leader of two groups' },
  { UserName: 'member@demo.church', role: 'member', what: 'a member of the church' },
];
