import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppURLs } from '@app/core/constants/actions';
import { Layers } from '@app/core/layers/layers';
import { MenuService } from '@app/core/menu/menu.service';
import { shownUrl } from '@app/core/navigation/shown-url';
import { Globals } from '@app/core/state/globals';
import type { MenuItem } from '@app/core/state/user-settings';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ShellState } from '../layout/shell-state';
import type { MenuComponent } from './menu.component';

/** The phone's way around: a few pages, the notifications, and the whole menu behind "More". */
@Component({
  selector: 'app-menu-tabs',
  imports: [IconComponent, TranslatePipe],
  templateUrl: './menu-tabs.component.html',
  styleUrl: './menu-tabs.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MenuTabsComponent {
  /** The tabs go where its items go. */
  @Input({ required: true }) menu!: MenuComponent;
  protected readonly state = inject(ShellState);
  private readonly menuService = inject(MenuService);
  private readonly globals = inject(Globals);
  private readonly dialogs = inject(DialogService);
  private readonly layers = inject(Layers);
  private readonly router = inject(Router);

  protected get items(): MenuItem[] {
    return this.menuService.tabItems;
  }

  protected countOf({ Url }: MenuItem): number {
    return (Url === AppURLs.CoreUrls.NotificationsUrl && this.globals.currentUserSettingsVm?.NotificationCount) || 0;
  }

  protected isActive({ Url }: MenuItem): boolean {
    return (
      !this.state.showMenu() && shownUrl(this.router) === `/${this.globals.currentUserSettingsVm?.CurrentChurchServiceId}${Url}`
    );
  }

  protected clickOnTab({ Url }: MenuItem): void {
    this.state.showMenu.set(false);
    this.menu.redirectToUrl(Url);
  }

  protected toggleMenu(): void {
    this.layers.askFirst(() => {
      this.dialogs.closeAll();
      this.state.showMenu.set(true);
    });
  }
}
