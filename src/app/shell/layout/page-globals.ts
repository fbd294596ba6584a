import { inject, NgZone } from '@angular/core';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { WINDOW } from '@app/core/settings/window';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';

/** How code outside the framework, such as links in texts of the server, opens pages of the signed-in area. */
export function installPageGlobals(): void {
  const navigation = inject(PnNavigation);
  const dialogs = inject(PnModalService);
  const zone = inject(NgZone);
  Object.assign(inject(WINDOW), {
    navigateByUrl: (url: string) => navigation.navigate(url),
    navigateByEvent: (event: Event) => {
      event.preventDefault();
      const url = (event.target as HTMLElement | null)?.closest('[href]')?.getAttribute('href');
      if (url) void navigation.navigateByUrlInsideZone(url);
    },
    openUrlInModal: (url: string) => zone.run(() => dialogs.openModal(url)),
  });
}
