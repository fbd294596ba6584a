import { Controllers } from '../framework/method';

export const articleControllers: Controllers = {};
