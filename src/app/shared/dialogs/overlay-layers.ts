import { OverlayKeyboardDispatcher, OverlayRef } from '@angular/cdk/overlay';
import { afterNextRender, DOCUMENT, inject, Injectable, Injector, NgZone } from '@angular/core';
import type { MatDialog, MatDialogRef, MatDialogState } from '@angular/material/dialog';
import { type Layer, Layers, type LeaveQuestion } from '@app/core/layers/layers';
import { questionOfTypedText } from '../guards/typed-text';
import { dialogQuestions, HAS_ADDRESS } from './dialog-questions';
import { loadedDialogs } from './loaded-dialogs';

/** Explains something and goes by itself. */
const TOOLTIP = 'mat-mdc-tooltip-panel';
/** A list of suggestions stays there, unseen, while nothing fits what is typed. */
const EMPTY_LIST = '.mat-mdc-autocomplete-hidden';
/** Named here, since the kit's own name for it would bring the dialogs to pages that have only lists. */
const OPEN: MatDialogState.OPEN = 0;

/** The kit tells here of everything that opens over the page: dialogs, menus, lists, pickers. Each becomes a layer. */
@Injectable({ providedIn: 'root' })
export class OverlayLayers extends OverlayKeyboardDispatcher {
  private readonly injector = inject(Injector);
  private readonly zone = inject(NgZone);
  /** The topmost is the last. */
  private readonly opened = new Map<OverlayRef, { layer: OverlayLayer; remove: () => void }>();

  constructor() {
    super();
    const { body } = inject(DOCUMENT);
    // Before the kit hears it.
    body.addEventListener('keydown', (event) => event.key === 'Escape' && this.askFirst(event));
  }

  override add(overlay: OverlayRef): void {
    // When a dialog opened from this menu, `coverLower` made the menu's element inert. The kit now uses that element again.
    overlay.hostElement.inert = false;
    super.add(overlay);
    if (classesOf(overlay).includes(TOOLTIP)) return;
    const dialogs = loadedDialogs.kit && this.injector.get(loadedDialogs.kit);
    const layer = new OverlayLayer(overlay, dialogs);
    overlay.backdropElement?.addEventListener('click', (event) => this.askFirst(event), { capture: true });
    this.opened.set(overlay, { layer, remove: this.injector.get(Layers).add(layer) });
    layer.isNew = false;
    // By then a new dialog is drawn, has taken the focus, and knows where it came from.
    const settle = () => {
      this.coverLower();
      layer.dialog?.beforeClosed().subscribe(() => this.coverLower());
    };
    afterNextRender({ read: settle }, { injector: this.injector });
  }

  override remove(overlay: OverlayRef): void {
    super.remove(overlay);
    this.opened.get(overlay)?.remove();
    this.opened.delete(overlay);
    this.coverLower();
  }

  /**
   * Of several dialogs only the topmost can be read and used, with what opens from it. The kit hides the page itself.
   * A question that leaves the focus with somebody who is typing doesn't close the phone's keyboard.
   */
  private coverLower(): void {
    const overlays = [...this.opened];
    const top = overlays.findLastIndex(([, { layer }]) => layer.isDialog && layer.isOpen());
    overlays.forEach(
      ([{ hostElement }], at) => (hostElement.inert = at < top && !hostElement.querySelector(':read-write:focus')),
    );
  }

  /** The kit closes a dialog for Escape and for a click beside it, whatever was typed there, also in a step inside it. */
  private askFirst(event: Event): void {
    const top = [...this.opened.values()].findLast(({ layer }) => layer.isOpen())?.layer;
    const question = top?.dialog && !top.dialog.disableClose && top.question();
    if (!question) return;
    event.stopImmediatePropagation();
    event.preventDefault();
    const close = () => top.dialog?.close(top.hasAddress ? { clearLocation: true } : undefined);
    this.zone.run(() => question((leaves) => leaves && close()));
  }
}

class OverlayLayer implements Layer {
  readonly hasAddress: boolean;
  /** What a list offers is drawn right after it has opened. */
  isNew = true;
  private isLeft = false;

  constructor(
    private readonly overlay: OverlayRef,
    private readonly dialogs: MatDialog | undefined,
  ) {
    this.hasAddress = classesOf(overlay).includes(HAS_ADDRESS);
  }

  get dialog(): MatDialogRef<unknown> | undefined {
    return this.dialogs?.openDialogs.find(({ id }) => this.overlay.overlayElement?.querySelector(`#${id}`));
  }

  get element(): HTMLElement {
    return this.overlay.overlayElement;
  }

  get isDialog(): boolean {
    return !!this.dialog;
  }

  isOpen(): boolean {
    const isShown = this.overlay.hasAttached() && (this.isNew || !this.element.querySelector(EMPTY_LIST));
    return !this.isLeft && isShown && (this.dialog?.getState() ?? OPEN) === OPEN;
  }

  /** A dialog's own way back may step back inside it; one that only its buttons close stays. */
  back(): void {
    const { dialog } = this;
    const ownBack = this.overlay.overlayElement.querySelector<HTMLElement>('[dialog-back-btn]');
    if (!dialog) {
      this.overlay._keydownEvents.next(new KeyboardEvent('keydown', { key: 'Escape', keyCode: 27 }));
      this.isLeft = true;
    } else if (ownBack) ownBack.click();
    else if (!dialog.disableClose) {
      const question = this.question();
      if (question) question((leaves) => leaves && dialog.close());
      else dialog.close();
    }
  }

  question(): LeaveQuestion | null {
    const { overlayElement } = this.overlay;
    const frame = overlayElement.querySelector('pn-modaltemplate');
    const ofFrame = frame && dialogQuestions.get(frame);
    return ofFrame ? ofFrame() : questionOfTypedText(overlayElement);
  }
}

function classesOf(overlay: OverlayRef): string[] {
  return [overlay.getConfig().panelClass ?? []].flat();
}
