import { ChangeDetectionStrategy, Component, DestroyRef, inject, NgZone, OnInit, ViewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MAT_DIALOG_DATA, MatDialog, MatDialogRef, MatDialogState } from '@angular/material/dialog';
import { GuardsCheckEnd, Router } from '@angular/router';
import { ModalComponentHostDirective } from '../directives/modal-component-host.directive';
import { DialogAddress } from './dialog-address.service';
import { ModalCommunication } from './modal-communication';
import { ModalDialogData } from './modal-dialog-data';

/** What a dialog's close may say about the address. */
export interface ModalCloseResult {
  clearLocation: boolean;
}

/** Hosts a page that opened as a routed dialog, and keeps the dialog and its part of the address together. */
@Component({
  selector: 'modal-dialog',
  imports: [ModalComponentHostDirective],
  template: '<ng-template ad-modal-component />',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ModalDialogComponent implements OnInit {
  readonly data = inject<ModalDialogData>(MAT_DIALOG_DATA);
  readonly outlet = this.data.outlet;
  ownUrl = '';
  @ViewChild(ModalComponentHostDirective, { static: true }) private readonly host!: ModalComponentHostDirective;

  private readonly dialog = inject<MatDialogRef<ModalDialogComponent, ModalCloseResult>>(MatDialogRef);
  private readonly dialogs = inject(MatDialog);
  private readonly hub = inject(ModalCommunication);
  private readonly address = inject(DialogAddress);
  private readonly router = inject(Router);
  private readonly zone = inject(NgZone);
  private readonly destroyRef = inject(DestroyRef);

  get isOpen(): boolean {
    return this.dialog.getState() === MatDialogState.OPEN;
  }

  ngOnInit(): void {
    this.ownUrl = this.address.url(this.outlet);
    this.address.dialogs.add(this);
    this.hub.modalCloseAnnounced$.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((request) => this.closeDialog(request));
    this.closeWithAddress();
    this.leaveAddressAfterClosing();
    this.createPage();
  }

  closeDialog(result?: ModalCloseResult): void {
    this.zone.run(() => this.dialog.close(result));
  }

  /**
   * The dialog goes when its address goes; a page may rewrite its own address and stays, as do those below another dialog.
   * It closes before the new address is shown, so that it takes along only what stands over it, not the next dialog.
   */
  private closeWithAddress(): void {
    this.router.events.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((event) => {
      if (!(event instanceof GuardsCheckEnd) || !event.shouldActivate || !this.isOpen) return;
      const url = this.address.url(this.outlet, event.urlAfterRedirects);
      const { trigger, extras } = this.router.currentNavigation()!;
      const open = this.address.open(this.outlet);
      const dialogs = this.dialogs.openDialogs;
      // What stands over this dialog belongs to it. The topmost closes first, since each gives the focus back to what lies below.
      const tower = dialogs.slice(dialogs.indexOf(this.dialog)).reverse();
      const isLeft = trigger === 'popstate' && open.indexOf(this) > open.findIndex(({ ownUrl }) => ownUrl === url);
      if (!url || isLeft) tower.forEach((dialog) => dialog.close());
      else if (extras.replaceUrl && this.ownUrl === this.address.url(this.outlet)) this.ownUrl = url;
    });
  }

  /** Unless whoever closed it wants the address to stay. The first close counts, also when all dialogs are closed after it. */
  private leaveAddressAfterClosing(): void {
    let leavesAddress = false;
    const closedByUser = () => (leavesAddress ||= !this.dialog.disableClose);
    this.dialog.backdropClick().subscribe(closedByUser);
    this.dialog.keydownEvents().subscribe((event) => event.key === 'Escape' && closedByUser());
    this.dialog.beforeClosed().subscribe((result) => (leavesAddress ||= !!result?.clearLocation));
    this.dialog.afterClosed().subscribe(async () => {
      this.address.dialogs.delete(this);
      if (leavesAddress) await this.address.leave(this.outlet);
      this.hub.announceModalDialogClosed();
    });
  }

  private createPage(): void {
    const page = this.host.viewContainerRef.createComponent(this.data.component).instance;
    page.setUrl(this.data.paramsUrl);
    page.closeDialog = () => this.closeDialog({ clearLocation: true });
    if (page.closeDialogWithoutChangeUrl) page.closeDialogWithoutChangeUrl = () => this.closeDialog();
  }
}
