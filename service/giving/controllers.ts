import { Controllers } from '../framework/method';

export const givingControllers: Controllers = {};
