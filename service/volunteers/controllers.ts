import { Controllers } from '../framework/method';

export const volunteerControllers: Controllers = {};
