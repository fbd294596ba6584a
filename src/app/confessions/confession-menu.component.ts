import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { PermissionService } from '@app/core/permissions/permission.service';
import { RowMenuButtonComponent } from '@app/shared/table/row-menu-button.component';

/** The menu of one confession's row. */
@Component({
  selector: 'pn-confession-menu',
  imports: [MatMenuModule, RowMenuButtonComponent, TranslatePipe],
  template: `@if (rights.confessions.edit || rights.confessions.delete) {
    <pn-row-menu-button [menu]="menu" [name]="rowName()" />
    <mat-menu #menu="matMenu" xPosition="before">
      @if (rights.confessions.edit) {
        <button type="button" mat-menu-item (click)="edit.emit()">{{ 'common.Edit' | translate }}</button>
      }
      @if (rights.confessions.delete) {
        <button type="button" mat-menu-item class="pn-danger" (click)="remove.emit()">{{ 'common.Delete' | translate }}</button>
      }
    </mat-menu>
  }`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfessionMenuComponent {
  /** Tells the rows' buttons apart for a screen reader. */
  readonly rowName = input.required<string>();
  readonly edit = output();
  readonly remove = output();
  protected readonly rights = inject(PermissionService).holders;
}
