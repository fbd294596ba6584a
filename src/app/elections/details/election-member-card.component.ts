import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import dayjs from 'dayjs';
import { CandidateStatus } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { ElectionMemberDetailsService } from './election-member-details.service';

/** A nominee, a candidate or a member of the board, as the staff see them. */
@Component({
  selector: 'pn-election-member-card',
  imports: [IconComponent, SrcDirective, TranslatePipe],
  templateUrl: './election-member-card.component.html',
  styleUrl: './election-member-card.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ElectionMemberCardComponent {
  @Input() memberId = 0;
  @Input() name = '';
  @Input() photoPath = '';
  @Input() nominationCount = 0;
  @Input() votesCount = 0;
  /** With others, for the last places of the board. */
  @Input() isTied = false;
  @Input() bio = '';
  @Input() cssClass = '';
  @Input() isRejectedByCommittee = false;
  @Input() electionDate?: string;
  @Input() status?: CandidateStatus;
  @Output() readonly reject = new EventEmitter<void>();
  @Output() readonly openBio = new EventEmitter<void>();
  @Output() readonly openRejectionDetails = new EventEmitter<void>();

  protected readonly candidateStatusList = CandidateStatus;
  protected readonly details = inject(ElectionMemberDetailsService);
  private readonly rights = inject(PermissionService).holders.elections;

  protected get isRejectBtnVisible(): boolean {
    const isBeforeElection = !!this.electionDate && dayjs().isBefore(this.electionDate, 'day');
    return this.rights.refuse && !!this.status && this.status !== CandidateStatus.Reject && isBeforeElection;
  }
}
