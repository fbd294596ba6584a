import { inject, Injectable, NgZone, Type } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, AppURLs } from '@app/core/constants/actions';
import { Layers } from '@app/core/layers/layers';
import { DialogAddress } from './dialog-address.service';
import { HAS_ADDRESS } from './dialog-questions';
import { DialogSize, DialogUtilityService, FULL_WIDTH_ON_PHONES } from './dialog-utility.service';
import { ModalCommunication } from './modal-communication';
import { ModalDialogComponent } from './modal-dialog.component';
import { DialogOutlet, ModalDialogData, ModalPage } from './modal-dialog-data';

export interface ComponentModal {
  /** The page's address; the page gets it through `setUrl`. */
  url: string;
  component: Type<ModalPage>;
  size?: DialogSize;
  closeOnClickOutSide?: boolean;
  /** Whose address the dialog belongs to. */
  outlet: DialogOutlet;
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
export class PnModalService {
  private readonly dialogs = inject(DialogUtilityService);
  private readonly hub = inject(ModalCommunication);
  private readonly zone = inject(NgZone);
  private readonly layers = inject(Layers);
  private readonly address = inject(DialogAddress);
  /** The page that opens as soon as the dialog before it has closed. */
  private urlForModal = '';

  constructor() {
    this.hub.modalClosingFinishedAnnounced$.pipe(takeUntilDestroyed()).subscribe(() => {
      const url = this.urlForModal;
      this.urlForModal = '';
      if (url) void this.openAlone(url);
    });
  }

  /**
   * Opens a page's address or a dialog route's path. An open dialog closes first; without `closeFirst`
   * it stays and the page opens over it.
   */
  openModal(url: string, closeFirst = true, forceModal = false, clearLocation = false): void {
    if (this.isAddressOf(url) && this.isShown(AppURLs.modalOutlet)) return;
    const isOver = !closeFirst && !forceModal && !!this.address.path(AppURLs.modalOutlet);
    const open = () => {
      if (closeFirst && this.hub.checkIfModalOpenedAndCloseIt(true, clearLocation)) this.urlForModal = url;
      else if (isOver) void this.address.show(AppURLs.extraModalOutlet, this.pathOf(url));
      else void this.openAlone(url);
    };
    if (closeFirst && this.address.open().length) this.layers.askFirst(open);
    else open();
  }

  /** Changes the address of the dialog that is shown, or opens a dialog route's path. */
  navigateToModalUrl(url: string, replaceUrl = false): void {
    void this.address.show(AppURLs.modalOutlet, url.split('/').filter(Boolean), { replaceUrl });
  }

  openComponentModal({ url, component, size = 'md', closeOnClickOutSide = false, outlet }: ComponentModal): void {
    const data: ModalDialogData = { component, paramsUrl: url, closeOnClickOutSide, outlet };
    const panelClass = [FULL_WIDTH_ON_PHONES, HAS_ADDRESS];
    this.zone.run(() => this.dialogs.openAnother(ModalDialogComponent, data, size, panelClass, !closeOnClickOutSide));
  }

  /** The dialog that the outlet's address names is open. */
  isShown(outlet: DialogOutlet): boolean {
    return this.address.open(outlet).some(({ ownUrl }) => ownUrl === this.address.url(outlet));
  }

  getUrlModalKey(url: string): string {
    return MODAL_KEYS.findLast(([, fragment]) => url.includes(fragment))?.[0] ?? '';
  }

  private async openAlone(url: string): Promise<void> {
    // A dialog that closed without leaving its address would keep the same page from opening again.
    if (this.isAddressOf(url)) await this.address.leave(AppURLs.modalOutlet);
    const isThere = await this.address.show(AppURLs.modalOutlet, this.pathOf(url), { alone: true });
    if (!isThere) await this.address.leave(AppURLs.modalOutlet);
  }

  private isAddressOf(url: string): boolean {
    return this.address.url(AppURLs.modalOutlet) === this.pathOf(url).join('/');
  }

  /** A dialog route and its parameter; an address that begins with "/" and has no route of its own is one piece. */
  private pathOf(url: string): string[] {
    const key = this.getUrlModalKey(url);
    const last = url.lastIndexOf('/');
    if (key) return [key, url];
    return url.indexOf('/') > 0 ? [url.slice(0, last), url.slice(last + 1)] : [url];
  }
}
