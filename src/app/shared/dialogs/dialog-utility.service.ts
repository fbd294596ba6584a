import './dialog-settings';
import { ComponentType } from '@angular/cdk/portal';
import { inject, Injectable, Injector, NgZone, TemplateRef } from '@angular/core';
import { MatDialog, MatDialogRef, MatDialogState } from '@angular/material/dialog';
import { NavigationEnd, Router } from '@angular/router';
import { filter, of, takeUntil } from 'rxjs';
import { ModalWidth } from '@app/core/constants/limits';
import { lastPress } from '@app/core/layers/first-heard';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { pageOf } from '@app/core/navigation/shown-url';
import { startInFirstField } from './start-in-first-field';

/** A name of the width table; any other gives the ordinary width. */
export type DialogSize = 'sm' | 'md' | 'lg' | (string & {});

export const FULL_WIDTH_ON_PHONES = 'full-width-mobile';

/** Opens any component or template as a dialog at one of the named widths. */
@Injectable({ providedIn: 'root' })
export class DialogUtilityService {
  private readonly dialogs = inject(MatDialog);
  private readonly zone = inject(NgZone);
  private readonly router = inject(Router);
  private readonly injector = inject(Injector);
  private readonly location = inject(LocationUtility);
  private newest?: { content: unknown; dialog: MatDialogRef<any>; openedAt: number };

  /** Once, however often its button was pressed while the dialog was still loading: only the first press gets its result. */
  openDialog<T, R = any>(...options: Parameters<typeof this.openAnother<T, R>>): MatDialogRef<T, R> {
    const [content] = options;
    const { newest } = this;
    if (newest?.content === content && newest.openedAt > lastPress() && newest.dialog.getState() !== MatDialogState.CLOSED)
      return Object.create(newest.dialog, { afterClosed: { value: () => of(undefined) } });
    const dialog = this.openAnother<T, R>(...options);
    this.newest = { content, dialog, openedAt: performance.now() };
    return dialog;
  }

  /** Also over one of the same kind: each message counts. */
  openAnother<T, R = any>(
    content: ComponentType<T> | TemplateRef<T>,
    data: unknown = null,
    size?: DialogSize,
    panelClass: string | string[] = '',
    disableClose = false,
  ): MatDialogRef<T, R> {
    const dialog = this.dialogs.open<T, unknown, R>(content, {
      width: `${this.getSizeDialogInPixel(size)}px`,
      data,
      panelClass: panelClass || FULL_WIDTH_ON_PHONES,
      disableClose,
      closeOnNavigation: false,
      restoreFocus: menuButton() ?? true,
      autoFocus: 'dialog',
      // Moved only when the dialog has faded in, the focus would leave a field that somebody has begun to type in.
      delayFocusTrap: false,
    });
    startInFirstField(dialog, this.injector);
    this.closeWithPage(dialog);
    return dialog;
  }

  /** For callers that the framework doesn't see, such as page globals and widget callbacks. */
  openDialogInsideZone<T, R = any>(...options: Parameters<typeof this.openDialog<T, R>>): MatDialogRef<T, R> {
    return this.zone.run(() => this.openDialog<T, R>(...options));
  }

  /** Nothing opens, and no answer ever comes, for somebody who has gone on to another page while the code was loading. */
  async openWhenLoaded<T, R = any>(
    loading: Promise<ComponentType<T>>,
    ...options: Parameters<typeof this.openDialog<T, R>> extends [unknown, ...infer Rest] ? Rest : never
  ): Promise<MatDialogRef<T, R>> {
    const page = pageOf(this.router);
    const content = await loading;
    if (pageOf(this.router) !== page) return new Promise(() => undefined);
    return this.openDialogInsideZone<T, R>(content, ...options);
  }

  getSizeDialogInPixel(size?: DialogSize): number {
    return (ModalWidth as Record<string, number>)[size ?? ''] ?? ModalWidth.otherWise;
  }

  closeAll(): void {
    this.dialogs.closeAll();
  }

  /**
   * The browser's Back takes a dialog along with its page. The kit would also close one that opens right after
   * a routed dialog, whose closing steps back in the history on the same page.
   */
  private closeWithPage(dialog: MatDialogRef<unknown>): void {
    const serviceOf = (page: string) => this.location.getServiceIdFromUrl(`/${page}`);
    let page = pageOf(this.router);
    const openedIn = serviceOf(page);
    const pages = this.router.events.pipe(filter((event) => event instanceof NavigationEnd));
    pages.pipe(takeUntil(dialog.beforeClosed())).subscribe(() => {
      const before = page;
      page = pageOf(this.router);
      const isLeft = page !== before && this.router.currentNavigation()?.trigger === 'popstate';
      const serviceId = serviceOf(page);
      // What it sends would go to the church service of the new address: "archive everybody" would mean other people.
      const isStranded = !!openedIn && !!serviceId && openedIn !== serviceId;
      if (isLeft || isStranded) dialog.close();
    });
  }
}

/** A menu closes as one of its entries opens a dialog, so the focus has to come back to the button that the menu hangs on. */
function menuButton(): HTMLElement | null {
  const menuAround = (element: Element | null) => element?.closest('.mat-mdc-menu-panel');
  let button: HTMLElement | null = null;
  for (let menu = menuAround(document.activeElement); menu; menu = menuAround(button))
    button = document.querySelector<HTMLElement>(`[aria-controls="${menu.id}"]`);
  return button;
}
