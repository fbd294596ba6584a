import { Controller } from '../framework/method';
import { signInMethods } from './sign-in';

export const accountController: Controller = { ...signInMethods };
