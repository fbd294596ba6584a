import { Location } from '@angular/common';
import { inject, Injectable } from '@angular/core';
import { NavigationCancel, NavigationEnd, NavigationError, NavigationSkipped, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { DialogOutlet } from './modal-dialog-data';

/** How many history entries back the address lies that has no dialog in the outlet yet. */
type StepsBack = Partial<Record<DialogOutlet, number>>;

const OUTLETS: readonly DialogOutlet[] = ['modal', 'extraModal'];
const NO_SUCH_ROUTE = 4002;

const isSettled = (event: unknown) =>
  [NavigationEnd, NavigationCancel, NavigationError, NavigationSkipped].some((kind) => event instanceof kind);

/** The dialogs' part of the address: what the two outlets show, and the way there and back. */
@Injectable({ providedIn: 'root' })
export class DialogAddress {
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly previousRoute = inject(PreviousRouteService);
  private leaving: Promise<unknown> = Promise.resolve();

  /** The path segments in the outlet, decoded; null when it shows nothing. */
  path(outlet: DialogOutlet, url = this.router.url): string[] | null {
    return this.router.parseUrl(url).root.children[outlet]?.segments.map((segment) => segment.path) ?? null;
  }

  /**
   * Shows a path in the outlet and says whether there is such a dialog. With `alone` the other outlet is
   * emptied; with `replaceUrl` the browser's Back leaves the dialog instead of the former path.
   */
  async show(outlet: DialogOutlet, path: string[], { alone = false, replaceUrl = false } = {}): Promise<boolean> {
    const others = alone ? OUTLETS.filter((name) => name !== outlet) : [];
    const stepsBack = this.stepsBackAfter(outlet, others, replaceUrl);
    try {
      return await this.navigate(
        { [outlet]: path, ...Object.fromEntries(others.map((name) => [name, null])) },
        replaceUrl,
        stepsBack,
      );
    } catch (error) {
      if ((error as { code?: number }).code === NO_SUCH_ROUTE) return false;
      throw error;
    }
  }

  /** Takes the outlet out of the address, one request after the other. */
  leave(outlet: DialogOutlet): Promise<unknown> {
    return (this.leaving = this.leaving.then(() => this.leaveNow(outlet)));
  }

  /** Steps back to where the dialog came from, so that the browser's Back doesn't bring it up again. */
  private async leaveNow(outlet: DialogOutlet): Promise<void> {
    // A link that was clicked while the dialog faded out must not be overtaken.
    const before = this.path(outlet)?.join();
    if (this.router.currentNavigation()) await this.settled();
    if (!this.path(outlet) || this.path(outlet)!.join() !== before) return;
    const steps = this.stepsBack[outlet];
    this.previousRoute.keepPageBody = !!steps;
    if (!steps) {
      await this.navigate({ [outlet]: null }, true, this.stepsBack);
      return;
    }
    const settled = this.settled();
    this.location.historyGo(-steps);
    await settled;
  }

  private settled(): Promise<unknown> {
    return firstValueFrom(this.router.events.pipe(filter(isSettled)));
  }

  private navigate(outlets: Record<string, string[] | null>, replaceUrl: boolean, dialogStepsBack: StepsBack): Promise<boolean> {
    return this.router.navigate([{ outlets }], { queryParamsHandling: 'preserve', replaceUrl, state: { dialogStepsBack } });
  }

  private get stepsBack(): StepsBack {
    return (this.location.getState() as { dialogStepsBack?: StepsBack } | null)?.dialogStepsBack ?? {};
  }

  private stepsBackAfter(outlet: DialogOutlet, emptied: readonly DialogOutlet[], replaceUrl: boolean): StepsBack {
    const before = this.stepsBack;
    if (replaceUrl) return before;
    const after: StepsBack = {};
    for (const name of OUTLETS) {
      if (emptied.includes(name)) continue;
      const isNew = name === outlet && !this.path(name);
      const steps = isNew ? 0 : before[name];
      if (steps !== undefined) after[name] = steps + 1;
    }
    return after;
  }
}
