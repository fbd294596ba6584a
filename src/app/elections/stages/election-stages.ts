import dayjs from 'dayjs';
import type { DateInput } from '@app/core/utilities/date.utility';
import type { ElectionDates, StageDays } from '../records/election';

export interface ElectionStage {
  headerKey: string;
  startDate?: DateInput | null;
  /** None for a stage of one day. */
  endDate?: DateInput | null;
}

/** Places in the list of stages; -1 is none. */
export interface StageMarks {
  currentStep: number;
  completedStep: number;
}

export type StageDates = Partial<ElectionDates<DateInput | null>>;

const STAGES: (StageDays & { headerKey: string; isForStaff?: boolean })[] = [
  { headerKey: 'elections.nomination', start: 'NominationStartDate', end: 'NominationEndDate' },
  { headerKey: 'elections.vetNominees', start: 'VetNomineesStartDate', end: 'VetNomineesEndDate', isForStaff: true },
  {
    headerKey: 'elections.displayCandidates',
    start: 'DisplayNomineesStartDate',
    end: 'DisplayNomineesEndDate',
    isForStaff: true,
  },
  { headerKey: 'elections.electionDay', start: 'ElectionDate' },
  { headerKey: 'elections.electionResult', start: 'ResultDate' },
];

export function stagesOf(dates: StageDates, isMemberView: boolean): ElectionStage[] {
  return STAGES.filter(({ isForStaff }) => !(isMemberView && isForStaff)).map(({ headerKey, start, end }) => ({
    headerKey,
    startDate: dates[start],
    endDate: end && dates[end],
  }));
}

export function isDayOver(day: DateInput | null | undefined, today: DateInput = new Date()): boolean {
  return !!day && dayjs(today).isAfter(day, 'day');
}

/** None while a stage lacks its first day. */
export function marksOf(stages: ElectionStage[], today: DateInput = new Date()): StageMarks | null {
  if (stages.some(({ startDate }) => !startDate)) return null;
  const marks = { currentStep: -1, completedStep: -1 };
  stages.forEach(({ startDate, endDate }, index) => {
    if (isDayOver(endDate || startDate, today)) marks.completedStep = index;
    else if (!dayjs(today).isBefore(startDate, 'day')) marks.currentStep = index;
  });
  return marks;
}
