import { churchMethods } from '../admin/church-methods';
import { findChurchMethods } from '../admin/find-church';
import { Controller } from '../framework/method';
import { passwordMethods } from './password-reset';
import { registrationMethods } from './registration';
import { signInMethods } from './sign-in';
import { userAccountMethods } from './user-accounts';
import { userListMethods } from './user-list';
import { userMethods } from './user-management';
import { userRoleMethods } from './user-roles';

export const accountController: Controller = {
  ...signInMethods,
  ...passwordMethods,
  ...registrationMethods,
  ...userMethods,
  ...userListMethods,
  ...userAccountMethods,
  ...userRoleMethods,
  ...churchMethods,
  ...findChurchMethods,
};
