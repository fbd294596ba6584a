import { Controllers } from '../framework/method';
import { electionController } from './election.controller';
import { memberElectionController } from './member-election.controller';

export const electionControllers: Controllers = {
  'Core/Election': electionController,
  'Member/Election': memberElectionController,
};
