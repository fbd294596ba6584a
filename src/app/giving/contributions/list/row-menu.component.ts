import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { RowMenuButtonComponent } from '@app/shared/table/row-menu-button.component';

/** A row's menu button; a row without anything to offer has none. */
@Component({
  selector: 'pn-row-menu',
  imports: [MatMenuModule, RowMenuButtonComponent, TranslatePipe],
  template: `<pn-row-menu-button [menu]="menu" [name]="name" />
    <mat-menu #menu="matMenu" xPosition="before">
      @for (item of items; track item.key) {
        @if (item.isShown) {
          <button type="button" mat-menu-item [class.pn-danger]="item.isDanger" (click)="item.run()">
            {{ item.key | translate }}
          </button>
        }
      }
    </mat-menu>`,
  host: { '[hidden]': '!hasItems' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RowMenuComponent {
  /** Tells the rows' buttons apart for a screen reader. */
  @Input({ required: true }) name: string | number = '';
  @Input({ required: true }) menuOf!: (row: never) => RowMenuItem[];
  @Input({ required: true }) row: unknown;

  protected get items(): RowMenuItem[] {
    return this.menuOf(this.row as never);
  }

  protected get hasItems(): boolean {
    return this.items.some((item) => item.isShown);
  }
}

export interface RowMenuItem {
  key: string;
  isShown: boolean;
  isDanger?: boolean;
  run(): void;
}
