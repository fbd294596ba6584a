import { ChangeDetectionStrategy, Component, DestroyRef, EventEmitter, inject, Input, OnInit, Output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { MemberFields } from '@app/core/constants/fields';
import { BulkOperationType } from '@app/core/enums/enums';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { Globals } from '@app/core/state/globals';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ExportMemberDataService } from './export-member-data.service';
import type { DirectoryOptions } from './export-options';
import { FormatMenuComponent } from './format-menu.component';
import { DirectoryPreviewComponent } from './layouts/directory-preview.component';
import { LookupsService } from './lookups.service';
import type { MemberPrintDto } from './member-print-dto';

/** What the directory is to show, tried out on the user's own entry. */
@Component({
  selector: 'pn-directory-options',
  imports: [DirectoryPreviewComponent, FormatMenuComponent, FormsModule, MatCheckbox, TranslatePipe],
  templateUrl: './directory-options.component.html',
  styleUrl: './format-options.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DirectoryOptionsComponent implements OnInit {
  /** Changed in place. */
  @Input({ required: true }) options!: DirectoryOptions;
  @Input() groupByFamily = false;
  @Output() readonly groupByFamilyChange = new EventEmitter<boolean>();
  @Output() readonly includePictureChange = new EventEmitter<boolean>();

  protected ownEntry: MemberPrintDto[] = [];
  protected readonly isFamilyEnabled = inject(MemberSecurityService).isMemberFieldEnabled(MemberFields.FamilyMember);
  protected readonly birthdateFormatsList = inject(LookupsService).birthdateFormatsList;
  protected readonly familyNameFormatsList = inject(LookupsService).familyNameFormatsList;
  private readonly ownId = inject(Globals).currentUserSettingsVm?.CurrentMembeId;
  private readonly service = inject(ExportMemberDataService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  ngOnInit(): void {
    if (!this.ownId) return;
    const filter = { SelectedOrExcludedIds: [this.ownId], OperationType: BulkOperationType.DirectoryList };
    this.requests.load(
      this.service.membersBulkOperation(Actions.Core.Member.listMemberUrl, filter),
      ({ Data }) => (this.ownEntry = Data ?? []),
    );
  }
}
