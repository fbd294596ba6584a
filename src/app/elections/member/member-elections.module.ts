import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { Actions } from '@app/core/constants/actions';
import { CanDeactivateGuard } from '@app/shared/guards/can-deactivate.guard';
import { ElectCandidatesComponent } from './elect-candidates.component';
import { ElectionCommitteeComponent } from './election-committee.component';
import { ElectionNominateComponent } from './election-nominate.component';
import { ElectionResultComponent } from './election-result.component';
import { VetNominationComponent } from './vet-nomination.component';

const { nominate, vetNomination, committee, electCandidates, result } = Actions.Elections;

/** `:id` is the election as it is held in the member's church. */
@NgModule({
  imports: [
    RouterModule.forChild(
      [
        { path: `${nominate}/:id`, component: ElectionNominateComponent, canDeactivate: [CanDeactivateGuard] },
        { path: `${vetNomination}/:id`, component: VetNominationComponent, canDeactivate: [CanDeactivateGuard] },
        { path: `${committee}/:id`, component: ElectionCommitteeComponent },
        { path: `${electCandidates}/:id`, component: ElectCandidatesComponent, canDeactivate: [CanDeactivateGuard] },
        { path: `${result}/:id`, component: ElectionResultComponent },
      ].map((route) => ({ ...route, data: { isNewPerRecord: true } })),
    ),
  ],
})
export class MemberElectionsModule {}
