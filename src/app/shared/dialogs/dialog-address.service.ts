import { Location } from '@angular/common';
import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { LayerHistory } from '@app/core/layers/layer-history';
import { settled } from '@app/core/navigation/settled';
import { pageOf } from '@app/core/navigation/shown-url';
import type { ModalDialogComponent } from './modal-dialog.component';
import { DialogOutlet } from './modal-dialog-data';

const NO_SUCH_ROUTE = 4002;

/**
 * The dialogs' part of the address: what the two outlets show, and the way there and back. A third dialog and those above
 * it share the second outlet: each has its own address there, and Back leads from one to the next.
 */
@Injectable({ providedIn: 'root' })
export class DialogAddress {
  /** From the lowest to the topmost. */
  readonly dialogs = new Set<ModalDialogComponent>();
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly history = inject(LayerHistory);
  private leaving: Promise<unknown> = Promise.resolve();

  /** The path segments in the outlet, decoded; null when it shows nothing. */
  path(outlet: DialogOutlet, url = this.router.url): string[] | null {
    return this.router.parseUrl(url).root.children[outlet]?.segments.map((segment) => segment.path) ?? null;
  }

  /** The same as one text, empty for nothing. */
  url(outlet: DialogOutlet, url?: string): string {
    return this.path(outlet, url)?.join('/') ?? '';
  }

  /** The dialogs that are open in the outlet, or in any. */
  open(outlet?: DialogOutlet): ModalDialogComponent[] {
    return [...this.dialogs].filter((dialog) => dialog.isOpen && (!outlet || dialog.outlet === outlet));
  }

  /**
   * Shows a path in the outlet and says whether there is such a dialog. With `alone` the other outlet is
   * emptied; with `replaceUrl` the browser's Back leaves the dialog instead of the former path.
   */
  async show(outlet: DialogOutlet, path: string[], { alone = false, replaceUrl = false } = {}): Promise<boolean> {
    const others: Record<string, null> = alone ? { modal: null, extraModal: null } : {};
    try {
      return await this.navigate({ ...others, [outlet]: path }, replaceUrl);
    } catch (error) {
      if ((error as { code?: number }).code === NO_SUCH_ROUTE) return false;
      throw error;
    }
  }

  /** Takes the outlet's dialog out of the address, one request after the other. */
  leave(outlet: DialogOutlet): Promise<unknown> {
    return (this.leaving = this.leaving.then(() => this.leaveNow(outlet)));
  }

  /** Steps back to where the dialog came from, so that the browser's Back doesn't bring it up again. */
  private async leaveNow(outlet: DialogOutlet): Promise<void> {
    // A link that was clicked while the dialog faded out must not be overtaken.
    const before = this.url(outlet);
    if (this.router.currentNavigation()) await settled(this.router);
    if (!before || this.url(outlet) !== before) return;
    const below = this.open(outlet).at(-1)?.ownUrl ?? '';
    const { earlier } = this.history;
    const isOtherPage = (url: string) => pageOf(this.router, url) !== pageOf(this.router);
    const place = earlier.findLastIndex((url) => isOtherPage(url) || this.url(outlet, url) === below);
    if (place < 0 || isOtherPage(earlier[place])) {
      await this.navigate({ [outlet]: null }, true);
      return;
    }
    const isBack = settled(this.router);
    this.location.historyGo(place - earlier.length);
    await isBack;
  }

  private navigate(outlets: Record<string, string[] | null>, replaceUrl: boolean): Promise<boolean> {
    return this.router.navigate([{ outlets }], { queryParamsHandling: 'preserve', replaceUrl });
  }
}
