import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  EventEmitter,
  inject,
  Input,
  Output,
  TemplateRef,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { KeyValue } from '@app/core/data/key-value';
import { CandidateStatus } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { PnDatePipe } from '@app/shared/pipes/date.pipes';
import { BioDialogComponent } from '../bio-dialog.component';
import type { ElectionCandidateDto } from '../records/election';
import { WrittenTextComponent } from '../written-text.component';
import { ElectionMemberCardComponent } from './election-member-card.component';
import { ElectionSectionComponent } from './election-section.component';
import { RejectCandidateService } from './reject-candidate.service';
import { TabsFilterComponent } from './tabs-filter.component';

const { All, Accept, Reject, Pending } = CandidateStatus;

@Component({
  selector: 'pn-candidate-members',
  imports: [
    ElectionMemberCardComponent,
    ElectionSectionComponent,
    IconComponent,
    LabelValuePairComponent,
    ModalTemplateComponent,
    PnDatePipe,
    TabsFilterComponent,
    TranslatePipe,
    WrittenTextComponent,
  ],
  templateUrl: './candidate-members.component.html',
  styles: '.arrow { font-size: 0.4em }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CandidateMembersComponent {
  @Input() isDataLoaded = false;
  @Input() displayDate?: string;
  @Input() electionDate?: string;
  @Output() readonly download = new EventEmitter<void>();

  protected allCandidates: ElectionCandidateDto[] = [];
  protected displayedCandidates: ElectionCandidateDto[] = [];
  protected selectedFilter = All;
  private readonly translate = inject(TranslateService);
  protected readonly filterData = [
    new KeyValue(All, this.translate.instant('common.all')),
    new KeyValue(Accept, this.translate.instant('common.accepted')),
    new KeyValue(Reject, this.translate.instant('common.rejected')),
    new KeyValue(Pending, this.translate.instant('common.waitingStatus')),
  ];

  private readonly dialogs = inject(DialogUtilityService);
  private readonly removal = inject(RejectCandidateService);
  private readonly globals = inject(Globals);
  private readonly changeDetector = inject(ChangeDetectorRef);

  @Input() set candidates(list: ElectionCandidateDto[] | null) {
    this.allCandidates = list ?? [];
    this.filter(All);
  }

  protected filter(choice: CandidateStatus): void {
    this.selectedFilter = choice;
    this.displayedCandidates = choice === All ? this.allCandidates : this.allCandidates.filter(({ Status }) => Status === choice);
  }

  protected openBio({ Name: name, Bio: bio }: ElectionCandidateDto): void {
    this.dialogs.openDialog(BioDialogComponent, { name, bio }, 'md');
  }

  protected openRejectionDetails(template: TemplateRef<unknown>, candidate: ElectionCandidateDto): void {
    this.dialogs.openDialog(template, candidate, 'md');
  }

  /** The card stays where it is, whatever the filter, so that one sees what became of it. */
  protected reject(candidate: ElectionCandidateDto): void {
    const dialog = this.removal.openModal({ candidateId: candidate.CandidateId, memberName: candidate.Name });
    dialog.afterClosed().subscribe((sent) => {
      if (!sent?.CandidateId) return;
      Object.assign(candidate, {
        Status: sent.Status,
        RejectionReason: sent.RejectionReason,
        IsRejectedByCommittee: true,
        RejectedOn: new Date(),
        RejectedBy: this.globals.currentUserSettingsVm?.CurrentMemberFullName ?? '',
      } satisfies Partial<ElectionCandidateDto>);
      this.changeDetector.markForCheck();
    });
  }
}
