import { computed, DOCUMENT, effect, inject, Injectable, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';
import { Layers } from '@app/core/layers/layers';
import { MenuService } from '@app/core/menu/menu.service';
import { selectIsChangingPasswordRequired } from '@app/core/state/user-state';
import { WindowWidth } from '@app/core/window/window-width';
import { MenuAccordion } from '../menu/menu-accordion';

/** A group of the menu's pages, or the list of the user's church services. */
export type OpenGroup = MenuAccordion | 'services';

/** How the frame around every signed-in page stands. The marks that pages and styles look for follow from it. */
@Injectable()
export class ShellState {
  private readonly width = inject(WindowWidth);

  /** Until the password is changed there is nowhere else to go. */
  readonly isMenuHidden = inject(Store).selectSignal(selectIsChangingPasswordRequired);
  readonly isPhone = computed(() => this.width.isNarrowFor('tabs'));
  /** The row of tabs, which stands for the side menu on phones. */
  readonly hasTabs = computed(() => this.isPhone() && !this.isMenuHidden());
  /** The side menu at full width; otherwise it shows only its icons. A new window width decides anew. */
  readonly isMenuExpanded = linkedSignal(() => !this.width.isNarrowFor('menu'));
  /** The phone's menu, in place of the page. */
  readonly showMenu = linkedSignal({ source: this.width.pixels, computation: () => false });
  readonly isMenuOverPage = computed(() => this.showMenu() || (this.isMenuExpanded() && this.width.isNarrowFor('menu')));
  /** The group of the menu that is open. It closes when the menu folds or unfolds. */
  readonly openGroup = linkedSignal<unknown, OpenGroup | null>({
    source: () => [this.isMenuExpanded(), this.width.pixels()],
    computation: () => null,
  });

  constructor() {
    const { menuTabsVisiable$ } = inject(MenuService).tabs;
    const { classList } = inject(DOCUMENT).body;
    const marks = {
      'secure-pages': () => true,
      'menu-expanded': this.isMenuExpanded,
      'menu-closed': () => !this.isMenuExpanded(),
      'has-menu-tabs': this.hasTabs,
      'menu-tab-opened': this.showMenu,
    };
    for (const [mark, isSet] of Object.entries(marks)) {
      effect((onCleanup) => {
        if (!isSet()) return;
        classList.add(mark);
        onCleanup(() => classList.remove(mark));
      });
    }
    const layers = inject(Layers);
    effect((onCleanup) => {
      if (!this.isMenuOverPage()) return;
      onCleanup(layers.add({ isOpen: this.isMenuOverPage, back: () => this.closeMenuOverPage() }));
    });
    effect((onCleanup) => {
      menuTabsVisiable$.next(this.hasTabs());
      onCleanup(() => menuTabsVisiable$.next(false));
    });
  }

  closeMenuOverPage(): void {
    if (this.isMenuOverPage()) this.toggleSideMenu();
  }

  toggleSideMenu(): void {
    const menu = this.isPhone() ? this.showMenu : this.isMenuExpanded;
    menu.update((isOpen) => !isOpen);
  }
}
