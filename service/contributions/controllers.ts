import { Controllers } from '../framework/method';

export const contributionControllers: Controllers = {};
