import { churchMethods } from '../admin/church-methods';
import { findChurchMethods } from '../admin/find-church';
import { Controller } from '../framework/method';
import { passwordMethods } from './password-reset';
import { registrationMethods } from './registration';
import { signInMethods } from './sign-in';
import { userMethods } from './user-management';

export const accountController: Controller = {
  ...signInMethods,
  ...passwordMethods,
  ...registrationMethods,
  ...userMethods,
  ...churchMethods,
  ...findChurchMethods,
};
