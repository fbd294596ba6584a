import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { QueryStrings } from '@app/core/constants/addresses';
import { MemberFields } from '@app/core/constants/fields';
import { Grid } from '@app/core/constants/limits';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { UrlUtility } from '@app/core/utilities/url.utility';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { EmptyValueDirective } from '@app/shared/member-fields/empty-value.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { TABLE } from '@app/shared/table/table';
import type { GridDataSource } from '@app/shared/table/table-records';
import { addressWording, memberFieldLabelKey } from '../address/address-wording';
import { AuditLogsService } from './audit-logs.service';
import type { FieldChangeVm, RevisionDetailsVm } from './revision-records';

/** Fields that the server keeps under another name than the rights do. */
const FIELD_OF_PROPERTY: Readonly<Record<string, string>> = {
  GradeValue: MemberFields.Grades,
  Birthdate: MemberFields.BirthDate,
  IsDeacon: MemberFields.Deacon,
  Workplace: MemberFields.WorkPlace,
  FirstAttendedDay: MemberFields.JoinDate,
};

/** What one saved action changed of one person. */
@Component({
  imports: [EmptyValueDirective, LabelValuePairComponent, ModalTemplateComponent, TABLE, TranslatePipe],
  templateUrl: './audit-details.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AuditDetailsComponent implements ModalPage, OnInit {
  protected dataSource?: GridDataSource<FieldChangeVm>;
  protected readonly pageSize = Grid.defaultPageSizeMembersGridDesktop;
  private readonly url = inject(UrlUtility);
  private readonly service = inject(AuditLogsService);
  private readonly rights = inject(MemberSecurityService);
  private readonly translate = inject(TranslateService);
  private readonly wording = addressWording();
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private memberId = 0;
  private revisionId = 0;

  closeDialog(): void {}

  setUrl(url: string): void {
    this.memberId = Number(this.url.getParameterByName(QueryStrings.entityId, url));
    this.revisionId = Number(this.url.getParameterByName(QueryStrings.revisionId, url));
  }

  ngOnInit(): void {
    this.requests.load(this.service.revisionDetails(this.memberId, this.revisionId), (details) => {
      const Data = this.getReviewDetailsData(details);
      this.dataSource = { Data, Total: Data.length, ServerPaging: false };
    });
  }

  /** The system fields that the user may read, under their labels, then the church's own. */
  private getReviewDetailsData(details: RevisionDetailsVm | null): FieldChangeVm[] {
    const { MainFields, CustomFields } = details?.EntityRevDetails ?? {};
    const main = (MainFields ?? [])
      .map((change) => ({ ...change, PropertyName: FIELD_OF_PROPERTY[change.PropertyName] ?? change.PropertyName }))
      .filter(({ PropertyName }) => !(PropertyName in MemberFields) || this.rights.isMemberFieldEnabled(PropertyName))
      .map((change) => ({
        ...change,
        PropertyName: this.translate.instant(memberFieldLabelKey(change.PropertyName, this.wording)),
      }));
    return [...main, ...(CustomFields ?? [])];
  }
}
