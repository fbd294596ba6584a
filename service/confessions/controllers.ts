import { Controllers } from '../framework/method';
import { confessionController, getMemberConfessionInfo } from './confession.controller';
import { exerciseController, listExerciseChoices, listExercisesOfPerson } from './exercise.controller';
import { confessionReportController } from './report.controller';
import { waitingController } from './waiting.controller';

export const confessionControllers: Controllers = {
  'Confessions/Confession': { ...confessionController, ListSpiritualExercises: listExerciseChoices },
  'Confessions/ConfessionsWaiting': waitingController,
  'Confessions/SpiritualExercise': exerciseController,
  'Confessions/Report': confessionReportController,
  'Core/Member': { GetMemberConfessionInfo: getMemberConfessionInfo, ListSpritualExcercisesForMember: listExercisesOfPerson },
};
