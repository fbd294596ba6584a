import { Controllers } from '../framework/method';

export const reportControllers: Controllers = {};
