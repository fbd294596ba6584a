import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { Globals } from '@app/core/state/globals';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnDatePipe } from '@app/shared/pipes';
import { ReadOnlyValueComponent } from '../profile/read-only-value.component';
import type { DateValue } from '../records/member-model';
import {
  type ChangedHomeChurch,
  ChangeHomeChurchDialogComponent,
  type HomeChurchOf,
} from './change-home-church-dialog.component';
import { ChurchChangeHistoryComponent } from './church-change-history.component';

/** In a diocese: the church that a person belongs to, with the way to another one and the changes so far. */
@Component({
  selector: 'pn-home-church',
  imports: [IconComponent, MatIconButton, PnDatePipe, ReadOnlyValueComponent, TranslatePipe],
  template: `
    <div class="d-flex align-items-end gap-2">
      <pn-read-only-value [label]="'manageMemberFields.fields.MainChurch' | translate" [text]="churchName" />
      @if (canEdit) {
        <button
          matIconButton
          type="button"
          [attr.aria-label]="'manageMemberFields.changeHomeChurch' | translate"
          (click)="change()"
        >
          <pn-icon icon="pen" />
        </button>
      }
    </div>
    @if (!isMemberAccess && lastChangeDate) {
      <button type="button" class="btn-link" (click)="showHistory()">
        {{ 'manageMemberFields.lastChangedOn' | translate }} {{ lastChangeDate | pnDate }}
        <pn-icon class="flip-rtl" icon="caret-right" />
      </button>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class HomeChurchComponent {
  @Input() churchName = '';
  @Input() canEdit = false;
  @Input() memberId = 0;
  @Input() hasFamilyMembers = false;
  @Input() lastChangeDate: DateValue = null;
  @Output() readonly churchNameChange = new EventEmitter<string>();
  @Output() readonly canEditChange = new EventEmitter<boolean>();
  @Output() readonly lastChangeDateChange = new EventEmitter<DateValue>();

  private readonly globals = inject(Globals);
  protected readonly isMemberAccess = this.globals.memberAccess;
  private readonly dialogs = inject(DialogUtilityService);

  protected change(): void {
    const { memberId, hasFamilyMembers } = this;
    const person: HomeChurchOf = { memberId, hasFamilyMembers };
    this.dialogs
      .openDialog<ChangeHomeChurchDialogComponent, ChangedHomeChurch>(ChangeHomeChurchDialogComponent, person, 'md', '', true)
      .afterClosed()
      .subscribe((changed) => changed?.churchName && this.changed(changed));
  }

  protected showHistory(): void {
    this.dialogs.openDialog(ChurchChangeHistoryComponent, this.memberId, 'md', '', true);
  }

  /** A member has to wait before the next change; the server says how long. */
  private changed({ churchName, churchId }: ChangedHomeChurch): void {
    this.churchNameChange.emit((this.churchName = churchName));
    this.lastChangeDateChange.emit((this.lastChangeDate = new Date()));
    if (!this.isMemberAccess) return;
    this.canEditChange.emit((this.canEdit = false));
    // Staff who look at their own member area keep their role where it is.
    if (!this.globals.currentUserSettingsVm?.IsUserWithMemberAccessView)
      this.globals.reloadApp(Actions.MemberAccess.profile, null, String(churchId));
  }
}
