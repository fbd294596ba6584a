import { Controllers } from '../framework/method';

export const communicationControllers: Controllers = {};
