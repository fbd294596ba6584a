import { ChangeDetectionStrategy, Component, DestroyRef, inject, Input, OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { textToPerson } from '@app/shared/dialogs/message-channels';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { CommunicationService } from '../communication.service';
import type { MemberCommunicationItem } from '../records/communication-records';
import { MemberCommunicationComponent } from './member-communication.component';

/** The tab of a person's dashboard with the texts between the church and them. */
@Component({
  selector: 'pn-member-sms',
  imports: [MemberCommunicationComponent, NoDataResultComponent, TranslatePipe],
  template: `
    @if (model.memberCommunications.length) {
      <div class="col-12 col-lg-9 mx-auto">
        <pn-member-communication [communications]="model.memberCommunications" />
        <div class="mt-3 px-2 text-end">
          <button type="button" class="btn btn-primary" (click)="openSms()">
            {{ 'messagePage.smsReply.reply' | translate }}
          </button>
        </div>
      </div>
    } @else if (model.showNoResultMsg) {
      <no-data-result />
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberSmsComponent implements OnInit {
  @Input({ required: true }) memberId!: number;
  readonly model = { memberCommunications: [] as MemberCommunicationItem[], showNoResultMsg: false };
  private readonly communication = inject(CommunicationService);
  private readonly dialogs = inject(DialogService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  ngOnInit(): void {
    this.requests.load(this.communication.listMemberCommunication(this.memberId), (thread) => {
      this.model.memberCommunications = thread ?? [];
      this.model.showNoResultMsg = !thread?.length;
    });
  }

  openSms(): void {
    void this.dialogs.openSmsDialog(textToPerson(this.memberId));
  }
}
