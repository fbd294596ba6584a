import { inject, Injectable, Injector, NgZone, Type } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatDialog, MatDialogRef } from '@angular/material/dialog';
import { BaseObject } from '@app/core/base/base-object';
import { Actions, AppURLs } from '@app/core/constants/actions';
import { ModalWidth } from '@app/core/constants/limits';
import { Layers } from '@app/core/layers/layers';
import { DialogAddress } from './dialog-address.service';
import { HAS_ADDRESS } from './dialog-questions';
import { FULL_WIDTH_ON_PHONES } from './dialog-utility.service';
import { ModalCommunication } from './modal-communication';
import { ModalDialogComponent } from './modal-dialog.component';
import { DialogOutlet, ModalPage } from './modal-dialog-data';
import { startInFirstField } from './start-in-first-field';

export type ModalSize = 'sm' | 'md' | 'lg';

export interface ComponentModal {
  /** The page's address; the page gets it through `setUrl`. */
  url: string;
  component: Type<ModalPage>;
  size?: ModalSize;
  closeOnClickOutSide?: boolean;
  /** The outlet whose address the dialog belongs to; the uppermost one when it isn't named. */
  outlet?: DialogOutlet;
}

const { Core, Meeting, Confession, Account } = Actions;

/** The dialog routes that take a whole page address, by a part of that address; the last match counts. */
const MODAL_KEYS: readonly (readonly [key: string, fragment: string])[] = [
  ['MemberDashboard', Core.Member.getMemberDashboardUrl],
  ['ManageMember', Core.Member.newMember],
  ['ManageMember', Core.Member.editPageUrl],
  ['UserRoles', Account.UsersRoles.newUserRoleUrl],
  ['UserRoles', Account.UsersRoles.editUserRoleUrl],
  ['UserRoles', Account.UsersRoles.roleDetailsUrl],
  ['ManageSchedule', Meeting.Schedule.newSchedule],
  ['ManageSchedule', Meeting.Schedule.editScheduleContentUrl],
  ['ManageSchedule', Meeting.Schedule.editEventInstanceUrl],
  ['ManageWaiting', Confession.confessionsWaiting.createConfessionWaitingUrl],
  ['ManageWaiting', Confession.confessionsWaiting.editConfessionWaitingUrl],
  ['ManageGroup', Core.Group.newGroupUrl],
  ['ManageGroup', Core.Group.editGroupUrl],
  ['TransferMembers', Core.Group.transferMembersUrl],
  ['ManageUser', Account.Users.newUserUrl],
  ['ManageUser', Account.Users.editUserUrl],
  ['ManageUser', Account.Users.inviteUsersUrl],
  ['FormsBuilder', 'Forms/New'],
  ['ManageConfession', Confession.Confessions.newConfessionUrl],
  ['ManageConfession', Confession.Confessions.updateConfessionUrl],
];

/** Opens a page of the program as a dialog over the current one. */
@Injectable({ providedIn: 'root' })
export class PnModalService extends BaseObject {
  private readonly dialogs = inject(MatDialog);
  private readonly hub = inject(ModalCommunication);
  private readonly zone = inject(NgZone);
  private readonly layers = inject(Layers);
  private readonly address = inject(DialogAddress);
  private readonly injector = inject(Injector);
  /** The page that opens as soon as the dialog before it has closed. */
  private urlForModal = '';

  constructor() {
    super('PnModalService');
    this.hub.modalClosingFinishedAnnounced$.pipe(takeUntilDestroyed()).subscribe(() => this.openWaitingUrl());
  }

  /**
   * Opens a page's address or a dialog route's path. An open dialog closes first; without `closeFirst`
   * it stays and the page opens over it.
   */
  openModal(url: string, closeFirst = true, forceModal = false, clearLocation = false): void {
    const isOpen = this.isSameAsCurrentUrl(this.getUrlModalKey(url), url) && this.isShown(AppURLs.modalOutlet);
    if (isOpen) return;
    const isOver = !closeFirst && !forceModal && !!this.address.path(AppURLs.modalOutlet);
    const open = () => {
      if (closeFirst && this.checkIfModalOpenedAndCloseIt(url, clearLocation)) return;
      void (isOver ? this.openOver(url) : this.openAlone(url));
    };
    if (closeFirst && this.isShown()) this.layers.askFirst(open);
    else open();
  }

  /** Changes the address of the dialog that is shown, or opens a dialog route's path. */
  navigateToModalUrl(url: string, replaceUrl = false): void {
    void this.address.show(AppURLs.modalOutlet, url.split('/').filter(Boolean), { replaceUrl });
  }

  openComponentModal({ url, component, size, closeOnClickOutSide = false, outlet }: ComponentModal): void {
    this.loadComponent(url, component, closeOnClickOutSide, size, outlet);
  }

  /** For callers that the framework doesn't see, such as page globals and widget callbacks. */
  loadComponent(
    url: string,
    component: Type<ModalPage>,
    closeOnClickOutSide: boolean,
    size: ModalSize = 'md',
    outlet?: DialogOutlet,
  ): void {
    this.zone.run(() => this.openDialog(size, closeOnClickOutSide, url, component, outlet));
  }

  openDialog(
    size: string,
    closeOnClickOutSide: boolean,
    url: string,
    component: Type<ModalPage>,
    outlet: DialogOutlet = this.address.path(AppURLs.extraModalOutlet) ? AppURLs.extraModalOutlet : AppURLs.modalOutlet,
  ): MatDialogRef<ModalDialogComponent> {
    const width = size === 'sm' || size === 'md' ? ModalWidth[size] : ModalWidth.lg;
    const dialog = this.dialogs.open<ModalDialogComponent>(ModalDialogComponent, {
      width: `${width}px`,
      panelClass: [FULL_WIDTH_ON_PHONES, HAS_ADDRESS],
      closeOnNavigation: false,
      disableClose: !closeOnClickOutSide,
      autoFocus: 'dialog',
      data: { component, paramsUrl: url, closeOnClickOutSide, outlet },
    });
    startInFirstField(dialog, this.injector);
    return dialog;
  }

  getUrlModalKey(url: string): string {
    return MODAL_KEYS.findLast(([, fragment]) => url.includes(fragment))?.[0] ?? '';
  }

  /** The path of a dialog route and its parameter; an address that begins with "/" is one piece. */
  getModalOutletKey(url: string): string[] {
    const last = url.lastIndexOf('/');
    return url.indexOf('/') > 0 ? [url.slice(0, last), url.slice(last + 1)] : [url];
  }

  /** Whether the first dialog shows exactly this page. */
  isSameAsCurrentUrl(key: string, url: string): boolean {
    return this.address.path(AppURLs.modalOutlet)?.join('/') === (key ? `${key}/${url}` : url);
  }

  checkIfModalOpenedAndCloseIt(url: string, clearLocation: boolean): boolean {
    const closes = this.hub.checkIfModalOpenedAndCloseIt(true, clearLocation);
    if (closes) this.urlForModal = url;
    return closes;
  }

  private openWaitingUrl(): void {
    const url = this.urlForModal;
    this.urlForModal = '';
    if (url) void this.openAlone(url);
  }

  private async openAlone(url: string): Promise<void> {
    // A dialog that closed without leaving its address would keep the same page from opening again.
    if (this.isSameAsCurrentUrl(this.getUrlModalKey(url), url)) await this.address.leave(AppURLs.modalOutlet);
    const isThere = await this.address.show(AppURLs.modalOutlet, this.pathOf(url), { alone: true });
    if (!isThere) await this.address.leave(AppURLs.modalOutlet);
  }

  private openOver(url: string): Promise<boolean> {
    return this.address.show(AppURLs.extraModalOutlet, this.pathOf(url));
  }

  private pathOf(url: string): string[] {
    const key = this.getUrlModalKey(url);
    return key ? [key, url] : this.getModalOutletKey(url);
  }

  private isShown(outlet?: DialogOutlet): boolean {
    return this.dialogs.openDialogs.some(
      ({ componentInstance: page }) => page instanceof ModalDialogComponent && (!outlet || page.data.outlet === outlet),
    );
  }
}
