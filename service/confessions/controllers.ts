import { Controllers } from '../framework/method';

export const confessionControllers: Controllers = {};
