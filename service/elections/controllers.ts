import { Controllers } from '../framework/method';

export const electionControllers: Controllers = {};
