import { Controllers } from '../framework/method';

export const bookingControllers: Controllers = {};
