/*
 * Runs `addOrRemoveAttendance` against a faked post and a faked store, and checks what is
 * dispatched for an accepted and for a refused answer.
 */
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { of } from 'rxjs';
import type { HttpDataService } from '@app/core/data/http-data.service';
import { ScheduleService } from './schedule.service';

it.each([
  [
    'success',
    [
      { memberId: 5, date: '2026-03-09T10:02' },
      { memberId: 0, date: null },
    ],
  ],
  ['error', undefined],
])('tells other devices of an accepted check-in only, and takes no card for the id 0 (%s)', (Type, members) => {
  const dispatch = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: Store, useValue: { dispatch } }] });
  const service = TestBed.inject(ScheduleService);
  // The id 0 has a card with a date too, so the expected `date: null` shows that this card was
  // passed over, not that it was absent.
  const ResultData = [0, 5].map((MemberId) => ({ MemberId, CheckinDate: '2026-03-09T10:02' }));
  vi.spyOn(service, 'dataService', 'get').mockReturnValue({ post: () => of({ Type, ResultData }) } as unknown as HttpDataService);

  const change = { ScheduleId: 7, IsCheckIn: true, SubmissionId: null, FormUserEntryDto: null };
  service.addOrRemoveAttendance([5, 0].map((MemberId) => ({ ...change, MemberId }))).subscribe();

  // An empty array matches only an empty array, so in the error case a single dispatch fails the
  // test.
  expect(dispatch.mock.calls.map(([action]) => action)).toMatchObject(members ? [{ members }] : []);
});
