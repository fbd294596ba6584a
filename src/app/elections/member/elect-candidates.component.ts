import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { Election } from '@app/core/constants/limits';
import { pressCount } from '@app/core/layers/press-count';
import { TranslateService } from '@app/core/translate/translate.service';
import { WindowWidth } from '@app/core/window/window-width';
import { MemberHomeActions } from '@app/member';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { UnsavedChanges } from '@app/shared/guards/unsaved-changes';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { BioDialogComponent } from '../bio-dialog.component';
import type { BallotCandidateDto, ElectionCandidatesVm } from '../records/member-election';
import { MemberElectionPage } from './member-election-page';
import { PersonCardComponent } from './person-card.component';

const MOST_CHOSEN = Election.eligibleCandidatesMinNomination;

/** The ballot: a member chooses up to six candidates and sends the vote, once. */
@Component({
  selector: 'pn-elect-candidates',
  imports: [IconComponent, MobileActionDirective, NoDataResultComponent, PageHeaderComponent, PersonCardComponent, TranslatePipe],
  templateUrl: './elect-candidates.component.html',
  styleUrls: ['./member-pages.scss', './elect-candidates.component.scss'],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ElectCandidatesComponent extends MemberElectionPage implements GuardedPage {
  protected readonly model = {
    electionCandidatesVm: null as ElectionCandidatesVm | null,
    /** In the order in which they were chosen. */
    electedCandidateIds: [] as number[],
    /** The vote was sent in this visit. */
    displayCLoseButton: false,
  };

  protected readonly pressCount = pressCount;

  private readonly changes = new UnsavedChanges(() => this.model.electedCandidateIds);
  private readonly width = inject(WindowWidth);
  private readonly translate = inject(TranslateService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly store = inject(Store);

  canDeactivate(): Observable<boolean> {
    return this.changes.canDeactivate();
  }

  protected get isMobileView(): boolean {
    return this.width.isNarrowFor('title');
  }

  protected get counter(): string {
    return `(${this.model.electedCandidateIds.length}/${MOST_CHOSEN})`;
  }

  protected get pageTitle(): string {
    const ballot = this.model.electionCandidatesVm;
    if (ballot?.IsMemberElectedCandidates) return this.translate.instant('elections.myElections');
    return ballot && this.isMobileView
      ? `${this.translate.instant('elections.elect')} ${this.counter}`
      : (ballot?.ElectionName ?? '');
  }

  protected load(): void {
    this.requests.load(this.service.getMemberElectionCandidates(this.electionChurchId), (ballot) => {
      this.model.electionCandidatesVm = ballot;
    });
  }

  protected isElected({ CandidateId }: BallotCandidateDto): boolean {
    return this.model.electedCandidateIds.includes(CandidateId);
  }

  /** While the vote is on its way the choice stands still, so that the page shows what was sent. */
  protected canChoose(candidate: BallotCandidateDto): boolean {
    return !this.requests.isSaving && (this.isElected(candidate) || this.model.electedCandidateIds.length < MOST_CHOSEN);
  }

  protected choose(candidate: BallotCandidateDto): void {
    if (!this.canChoose(candidate)) return;
    const others = this.model.electedCandidateIds.filter((id) => id !== candidate.CandidateId);
    this.model.electedCandidateIds = this.isElected(candidate) ? others : [...others, candidate.CandidateId];
  }

  protected openBio({ FullName: name, Bio: bio }: BallotCandidateDto): void {
    this.dialogs.openDialog(BioDialogComponent, { name, bio }, 'md');
  }

  protected finish(ballot: ElectionCandidatesVm): void {
    const { model, electionChurchId } = this;
    if (!model.electedCandidateIds.length) return;
    this.requests.save(
      this.service.elect({ ElectionChurchId: electionChurchId, CandidateIds: model.electedCandidateIds }),
      () => {
        ballot.IsMemberElectedCandidates = true;
        ballot.Candidates = (ballot.Candidates ?? []).filter((candidate) => this.isElected(candidate));
        model.displayCLoseButton = true;
        this.changes.saved();
        this.store.dispatch(MemberHomeActions.markElectCandidatesAsCompleted({ payload: electionChurchId }));
      },
    );
  }
}
