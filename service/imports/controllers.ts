import { Controllers } from '../framework/method';

export const importControllers: Controllers = {};
