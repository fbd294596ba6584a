import { FocusKeyManager } from '@angular/cdk/a11y';
import { ChangeDetectionStrategy, Component, ContentChildren, Input, QueryList } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatDivider } from '@angular/material/divider';
import { MatMenuItem, MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';

let drawn = 0;

/** The frame of a list's card. Fill it with elements marked `content`, `actions` and, for its menu, `menuActions`. */
@Component({
  selector: 'pn-card-layout',
  imports: [IconComponent, MatDivider, MatIconButton, MatMenuModule, TranslatePipe],
  templateUrl: './card-layout.component.html',
  styleUrl: './card-layout.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CardLayoutComponent {
  @Input() cssClass = '';
  @Input() hideActions = false;
  @Input() hideMenu = false;
  @ContentChildren(MatMenuItem, { descendants: true }) protected readonly menuItems!: QueryList<MatMenuItem>;
  /** What the card says names its buttons' group. */
  protected readonly id = `card-${drawn++}`;
  private keys?: FocusKeyManager<MatMenuItem>;

  /** The kit's menu knows only items of its own template, so the projected ones get their arrow keys here. */
  protected focusItems(): void {
    this.keys = new FocusKeyManager(this.menuItems).withWrap().withTypeAhead().withHomeAndEnd();
    this.keys.setFirstItemActive();
  }

  protected move(event: KeyboardEvent): void {
    this.keys?.onKeydown(event);
  }
}
