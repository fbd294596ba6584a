import { createAction, props } from '@ngrx/store';
import type { MemberElectionsVm } from '@app/elections';
import type { MemberDashboardCardsVm } from '@app/pages';
import type { MemberAccessHomeVm } from './home-records';

const electionChurchId = props<{ payload: number | string }>();

export const MemberHomeActions = {
  fetchMemberAccessData: createAction('[HOME] Fetch Home Info'),
  infoData: createAction('[HOME] Home Info Data', props<{ payload: MemberAccessHomeVm }>()),
  fetchMemberCards: createAction('[HOME] Fetch Member Cards', props<{ showLoading: boolean }>()),
  pushMemberDashboardCards: createAction(
    '[HOME] Push Member Dashboard Cards',
    props<{ memberDashboardCards: MemberDashboardCardsVm }>(),
  ),
  fetchMemberElection: createAction('[HOME] Fetch Member Elections Details'),
  mmberElection: createAction('[HOME] Member Elections Details', props<{ payload: MemberElectionsVm | null }>()),
  /** The member has nominated. */
  markElectionAsCompleted: createAction('[HOME] Mark Member Election Completed', electionChurchId),
  /** The member has voted. */
  markElectCandidatesAsCompleted: createAction('[HOME] Mark Member Elect Candidates Completed', electionChurchId),
};
