import { ChangeDetectionStrategy, Component, ElementRef, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { CandidateStatus } from '@app/core/enums/enums';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { mayLeaveTypedText } from '@app/shared/guards/typed-text';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import type { CandidateDetailsVm } from '../records/member-election';
import { CandidateManageTextComponent } from './candidate-manage-text.component';
import { MemberElectionPage } from './member-election-page';

/** A nominee accepts or declines, and writes what the voters will read. */
@Component({
  imports: [CandidateManageTextComponent, PageHeaderComponent, TranslatePipe],
  templateUrl: './vet-nomination.component.html',
  styleUrl: './member-pages.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class VetNominationComponent extends MemberElectionPage implements GuardedPage {
  protected readonly model = { candidateDetailsVm: null as CandidateDetailsVm | null, openDeclineDetails: false };
  protected readonly candidateStatusList = CandidateStatus;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  canDeactivate(): Observable<boolean> {
    return mayLeaveTypedText(this.element);
  }

  protected load(): void {
    this.requests.load(
      this.service.getCandidateDetails(this.electionChurchId),
      (details) => (this.model.candidateDetailsVm = details),
    );
  }

  protected answer(candidate: CandidateDetailsVm, Status: CandidateStatus, RejectionReason = ''): void {
    this.requests.save(
      this.service.changeCandidateStatus({ Status, CandidateId: candidate.CandidateId, RejectionReason }),
      () => {
        Object.assign(candidate, { Status, RejectionReason });
        this.model.openDeclineDetails = false;
      },
    );
  }

  /** Nothing is sent until the reason is saved. */
  protected decline(candidate: CandidateDetailsVm): void {
    candidate.RejectionReason = '';
    this.model.openDeclineDetails = true;
  }

  /** The service keeps the earlier answer until there is a new one. */
  protected reconsider(candidate: CandidateDetailsVm): void {
    candidate.Status = CandidateStatus.Pending;
    this.model.openDeclineDetails = false;
  }

  protected saveBio(candidate: CandidateDetailsVm, Bio: string): void {
    this.requests.save(this.service.addCandidateBio({ CandidateId: candidate.CandidateId, Bio }), () => (candidate.Bio = Bio));
  }
}
