import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AccountService } from '@app/core/api/account.service';
import { RoleType } from '@app/core/enums/enums';
import { pressCount } from '@app/core/layers/press-count';
import { Globals } from '@app/core/state/globals';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import type { ItemsRequest } from '@app/shared/controls/items-control';
import { IconComponent } from '@app/shared/icon/icon.component';
import type { EventManager } from '../../records/event-edit-vm';

/** The people who manage the event, chosen among those with an account. */
@Component({
  selector: 'pn-event-managers',
  imports: [ComboBoxComponent, IconComponent, TranslatePipe],
  templateUrl: './event-managers.component.html',
  styleUrl: './section.scss',
  styles: `
    pn-combobox {
      flex: 0 1 24rem;
      min-width: 0;
    }

    .manager {
      min-height: var(--row-height);
      padding-inline: var(--space-3) var(--space-1);
      border-radius: var(--corner-s);
      background: var(--surface-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EventManagersComponent {
  @Input() managers: EventManager[] = [];
  @Output() readonly managersChange = new EventEmitter<EventManager[]>();

  protected readonly pressCount = pressCount;
  protected selectedUserId: number | null = null;
  protected selectedName = '';
  private readonly user = inject(Globals).currentUserSettingsVm;
  private readonly accounts = inject(AccountService);

  getUsers({ text, answerWith }: ItemsRequest): void {
    answerWith(this.accounts.getCurrentMinistryMembersHaveAccounts(text ?? ''));
  }

  addManager(): void {
    const MemberId = this.selectedUserId;
    if (MemberId && !this.managers.some((manager) => manager.MemberId === MemberId))
      this.managersChange.emit([...this.managers, { MemberId, MemberName: this.selectedName }]);
    this.selectedUserId = null;
    this.selectedName = '';
  }

  deleteManager({ MemberId }: EventManager): void {
    this.managersChange.emit(this.managers.filter((manager) => manager.MemberId !== MemberId));
  }

  /** Whoever is only a manager would lock themselves out. */
  protected canRemove({ MemberId }: EventManager): boolean {
    return this.user?.SecurityRoleType !== RoleType.Manager || MemberId !== this.user.CurrentMembeId;
  }
}
