import { Controllers } from '../framework/method';

export const attendanceControllers: Controllers = {};
