import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { MenuService } from '@app/core/menu/menu.service';
import { Globals } from '@app/core/state/globals';
import type { MenuComponent } from '../menu/menu.component';

/** The product's mark over the side menu; it leads home. */
@Component({
  selector: 'pn-mini-hedaer',
  template: `
    @if (!globals.loggedInMemberAccess) {
      <a
        class="home"
        aria-label="Verezezo"
        [href]="menuService.dashboardUrl"
        (click)="menu.redirectToUrl(menuService.dashboardUrl, $event)"
      >
        <svg viewBox="110 95 292 300" aria-hidden="true">
          <path d="M142 153c8 92 46 158 114 206 68-48 106-114 114-206" />
          <circle cx="256" cy="171" r="40" />
        </svg>
        <span>Verezezo</span>
      </a>
    }
  `,
  styleUrl: './mini-hedaer.component.scss',
  host: { class: 'mini-navbar' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MiniHedaerComponent {
  @Input({ required: true }) menu!: MenuComponent;
  protected readonly globals = inject(Globals);
  protected readonly menuService = inject(MenuService);
}
