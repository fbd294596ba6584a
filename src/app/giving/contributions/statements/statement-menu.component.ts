import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { PermissionService } from '@app/core/permissions/permission.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import type { IconReference } from '@app/shared/icon/icon-drawing';
import { type ContributionsFilterDto } from '../records/filters';
import { ModifyStatementDirective } from './modify-statement.directive';

export interface StatementEntry {
  textKey: string;
  icon: IconReference;
  run: () => void;
}

/** A button with what can be done with the statements of a filter, and what is the same for all of them. */
@Component({
  selector: 'pn-statement-menu',
  imports: [IconComponent, MatMenuModule, ModifyStatementDirective, TranslatePipe],
  template: `
    <button
      type="button"
      class="icon-button"
      [matMenuTriggerFor]="menu"
      [title]="textKey | translate"
      [attr.aria-label]="textKey | translate"
    >
      <pn-icon [icon]="icon" />
    </button>
    <mat-menu #menu="matMenu">
      @if (showGroupByFamilyOption) {
        <button
          type="button"
          mat-menu-item
          role="menuitemcheckbox"
          [attr.aria-checked]="!!filter.IncludeFamilyMembers"
          (click)="filter.IncludeFamilyMembers = !filter.IncludeFamilyMembers; $event.stopPropagation()"
        >
          <pn-icon [icon]="filter.IncludeFamilyMembers ? 'check-square' : 'square'" />
          {{ 'exportDialog.groupByFamily' | translate }}
        </button>
      }
      @for (entry of entries; track entry.textKey) {
        <button type="button" mat-menu-item (click)="entry.run()">
          <pn-icon [icon]="entry.icon" /> {{ entry.textKey | translate }}
        </button>
      }
      @if (rights.edit) {
        <button type="button" mat-menu-item pnModifyStatement>
          <pn-icon icon="pen" /> {{ 'contributions.modifyStatement' | translate }}
        </button>
      }
    </mat-menu>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class StatementMenuComponent {
  @Input({ required: true }) textKey!: string;
  @Input({ required: true }) icon!: IconReference;
  @Input({ required: true }) entries!: readonly StatementEntry[];
  @Input({ required: true }) filter!: ContributionsFilterDto;
  @Input() showGroupByFamilyOption = false;

  protected readonly rights = inject(PermissionService).holders.contributions;
}
