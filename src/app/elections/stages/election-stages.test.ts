import { marksOf, stagesOf } from './election-stages';

const dates = {
  NominationStartDate: '2026-03-01',
  NominationEndDate: '2026-03-05',
  VetNomineesStartDate: '2026-03-06',
  VetNomineesEndDate: '2026-03-08',
  DisplayNomineesStartDate: '2026-03-11',
  DisplayNomineesEndDate: '2026-03-12',
  ElectionDate: '2026-03-13',
  ResultDate: '2026-03-14',
};

test.each([
  ['2026-02-28T23:59', false, -1, -1],
  ['2026-03-05T23:59', false, 0, -1],
  ['2026-03-09T00:00', false, -1, 1],
  ['2026-03-13T00:00', false, 3, 2],
  ['2026-03-13T12:00', true, 1, 0],
  ['2026-03-15T00:00', false, -1, 4],
])(
  'on %s (member view: %s) step %i runs and step %i is the last that is over',
  (now, isMemberView, currentStep, completedStep) => {
    expect(marksOf(stagesOf(dates, isMemberView), now)).toEqual({ currentStep, completedStep });
  },
);

test('without a first day there are no marks', () => {
  expect(marksOf(stagesOf({ ...dates, NominationStartDate: null }, false))).toBeNull();
});
