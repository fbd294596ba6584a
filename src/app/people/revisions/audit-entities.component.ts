import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { QueryStrings } from '@app/core/constants/addresses';
import { Grid } from '@app/core/constants/limits';
import { UrlUtility } from '@app/core/utilities/url.utility';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { TABLE } from '@app/shared/table/table';
import { AuditLogsService } from './audit-logs.service';
import type { RevisionMembersFilterDto, RevisionMemberVm } from './revision-records';

/** The people that one saved action touched. */
@Component({
  imports: [IconComponent, LabelValuePairComponent, ModalTemplateComponent, NgTemplateOutlet, TABLE, TranslatePipe],
  templateUrl: './audit-entities.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AuditEntitiesComponent extends BaseComponent implements ModalPage, OnInit {
  private readonly url = inject(UrlUtility);
  private readonly service = inject(AuditLogsService);
  private readonly modals = inject(PnModalService);
  protected readonly list = new ListPage<RevisionMembersFilterDto, RevisionMemberVm>(
    inject(DestroyRef),
    { RevisionId: 0, Page: 1, PageSize: Grid.defaultPageSizeGridDesktop },
    (filter) => this.service.membersRevision(filter),
  );

  closeDialog(): void {}

  setUrl(url: string): void {
    this.list.filter.RevisionId = Number(this.url.getParameterByName(QueryStrings.revisionId, url));
  }

  ngOnInit(): void {
    this.list.load();
  }

  protected openPerson({ MemberId }: RevisionMemberVm): void {
    this.modals.openModal(this.GetMemberDashboardUrl(MemberId));
  }

  /** Over this list, to which closing them leads back. */
  protected openDetails({ MemberId }: RevisionMemberVm): void {
    const query = { [QueryStrings.entityId]: MemberId, [QueryStrings.revisionId]: this.list.filter.RevisionId };
    this.modals.openModal(this.url.getFullUrl('auditDetails/audit', query), false);
  }
}
