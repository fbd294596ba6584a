import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Grid } from '@app/core/constants/limits';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { PnDateTimePipe } from '@app/shared/pipes';
import { TABLE } from '@app/shared/table/table';
import type { PaginationFilter } from '@app/shared/table/table-records';
import { CommunicationService } from '../communication.service';
import type { SmsReply } from '../records/communication-records';

/** What people answered to one text. */
@Component({
  selector: 'pn-reply-details',
  imports: [MemberInfoComponent, ModalTemplateComponent, PnDateTimePipe, TABLE, TranslatePipe],
  templateUrl: './reply-details.component.html',
  styles: `
    .reply {
      margin: 0;
      overflow-wrap: anywhere;
      white-space: pre-wrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ReplyDetailsComponent implements OnInit {
  private readonly communication = inject(CommunicationService);
  private smsId = 0;
  readonly list = new ListPage<PaginationFilter, SmsReply>(
    inject(DestroyRef),
    { Page: 1, PageSize: Grid.defaultPageSizeGridDesktop },
    () => this.communication.getSmsRepliesList(this.smsId),
  );

  ngOnInit(): void {
    this.list.load();
  }

  setUrl(url: string): void {
    this.smsId = Number(url);
  }

  closeDialog(): void {}
}
