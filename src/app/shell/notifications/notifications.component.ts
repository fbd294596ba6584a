import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject, TemplateRef, ViewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatDialogRef } from '@angular/material/dialog';
import { MatMenuModule } from '@angular/material/menu';
import { ActivatedRoute } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, Observable, tap } from 'rxjs';
import {
  NotificationService,
  UserNotificationsPage,
  UserNotificationStatus,
  UserNotificationUpdateType,
  UserNotificationVm,
} from '@app/communication';
import { Constants } from '@app/core/constants/constants';
import { quietly } from '@app/core/data/failures';
import { isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import { MenuService } from '@app/core/menu/menu.service';
import { NativeApi } from '@app/core/native/native-api';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { fcmFeature } from '@app/core/push/fcm';
import { environment } from '@app/core/settings/environment';
import { Globals } from '@app/core/state/globals';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { NotificationContentData, NotificationContentDialogComponent } from '@app/reports/screens';
import { ConfirmTemplateComponent } from '@app/shared/dialogs/confirm-template.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { linkAddresses } from '@app/shared/html/link-addresses';
import { IconComponent } from '@app/shared/icon/icon.component';
import { TrackAnchorLinksDirective } from '@app/shared/layout/track-anchor-links.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { PnDatePipe, PnTimePipe, SafePipe } from '@app/shared/pipes';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import type { PaginationFilter } from '@app/shared/table/table-records';
import { PortionsDirective } from '@app/shared/virtual-scroll/portions.directive';
import { VirtualScrollService } from '@app/shared/virtual-scroll/virtual-scroll.service';

const { UnRead, Read } = UserNotificationStatus;
const { MarkAll, MarkAsRead, MarkAsUnread } = UserNotificationUpdateType;
const { notificationId: NOTIFICATION_KEY } = Constants.QueryStrings;

/** What the church's staff and the system have told the user. */
@Component({
  selector: 'pn-notifications',
  imports: [
    ConfirmTemplateComponent,
    IconComponent,
    MatMenuModule,
    MobileActionDirective,
    PortionsDirective,
    NoDataResultComponent,
    PnDatePipe,
    PnTimePipe,
    SafePipe,
    SkeletonComponent,
    TrackAnchorLinksDirective,
    TranslatePipe,
  ],
  templateUrl: './notifications.component.html',
  styleUrl: './notifications.component.scss',
  providers: [VirtualScrollService],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NotificationsComponent {
  readonly list = inject<VirtualScrollService<UserNotificationVm>>(VirtualScrollService);
  private readonly url = inject(UrlUtility);
  readonly model = this.initModel();
  private readonly service = inject(NotificationService);
  private readonly menu = inject(MenuService);
  private readonly navigation = inject(PnNavigation);
  private readonly location = inject(LocationUtility);
  private readonly globals = inject(Globals);
  private readonly dialogs = inject(DialogService);
  private readonly dialogUtility = inject(DialogUtilityService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  @ViewChild('clearQuestion') private readonly clearQuestion!: TemplateRef<unknown>;

  constructor() {
    const { defaultPageSizeGridDesktop } = Constants.Grid;
    this.list.initDataSource(
      defaultPageSizeGridDesktop,
      (page, displayBlockUI) => this.pageChange(page, displayBlockUI),
      'lst_user_notifications',
    );
    inject(ActivatedRoute)
      .queryParamMap.pipe(takeUntilDestroyed())
      .subscribe((query) => this.openFromAddress(Number(query.get(NOTIFICATION_KEY))));
    inject(Store)
      .select(fcmFeature.selectLastMsg)
      .pipe(takeUntilDestroyed())
      .subscribe((message) => this.showNew(message?.data?.Url));
    this.destroyRef.onDestroy(() => this.model.notificationDetailsDialog?.close());
  }

  initModel() {
    return {
      notificationStatus: UserNotificationStatus,
      isDataLoaded: false,
      totalNotifications: 0,
      notificationsNotReadCount: 0,
      /** Later marks are the user's own and stay. */
      isAllNotificationsMarkedAsReadBefore: false,
      /** 0 for none. */
      notificationIdToOpenAfterLoadData: 0,
      notificationDetailsDialog: null as MatDialogRef<NotificationContentDialogComponent> | null,
    };
  }

  pageChange(page: PaginationFilter, displayBlockUI: boolean): Observable<UserNotificationsPage> {
    return this.service.getUserNotifications(page, displayBlockUI).pipe(tap((answer) => answer && this.showPage(answer)));
  }

  updateNotification(item: UserNotificationVm): void {
    const isRead = item.RecipientStatus === Read;
    this.model.isAllNotificationsMarkedAsReadBefore = true;
    this.whenDone(this.service.updateUserNotifications({ Id: item.Id, Type: isRead ? MarkAsUnread : MarkAsRead }), () => {
      item.RecipientStatus = isRead ? UnRead : Read;
      this.updateNotificationCount(this.model.notificationsNotReadCount + (isRead ? 1 : -1));
    });
  }

  /** Without a page of its own, the notification's id in the address opens it. */
  notificationDetails(item: UserNotificationVm): void {
    if (!item.Url) return this.updateUrlWithNotificationId(item.NotificationId);
    if (item.RecipientStatus === UnRead) this.updateNotification(item);
    // It may have come from another church than the one that is open.
    const namesChurch = !!this.location.getServiceIdFromUrl(item.Url);
    void this.navigation.navigateByUrl(item.Url, null, !namesChurch);
  }

  deleteNotification(item: UserNotificationVm): void {
    this.whenDone(this.service.deleteUserNotification(item.Id), () => {
      if (item.RecipientStatus === UnRead) this.updateNotificationCount(this.model.notificationsNotReadCount - 1);
      this.list.deleteItem(item.Id, 'Id');
      this.model.totalNotifications--;
    });
  }

  openDeleteAllNotificationsDialog(): void {
    this.dialogs.openConfirmMsg({ dialogTemplate: this.clearQuestion, parentComponent: this });
  }

  deleteUserNotifications(): void {
    this.whenDone(this.service.deleteUserNotifications(), () => {
      this.closeConfirmDialog();
      this.list.resetDataSource();
      this.model.totalNotifications = 0;
      this.updateNotificationCount(0);
    });
  }

  /** The open question puts its own closing here. */
  closeConfirmDialog(): void {}

  notificationSettings(): void {
    void this.navigation.navigateByUrl(
      this.globals.memberAccess ? Constants.Actions.MemberAccess.notificationSettings : '/Core/NotificationsSettings',
    );
  }

  /** Answers whether the notification was there to be opened. */
  openNotificationDialog(notificationId: number, list: readonly (UserNotificationVm | undefined)[]): boolean {
    const item = list.find((one) => one?.NotificationId === notificationId);
    if (!item || this.model.notificationDetailsDialog) return false;
    if (item.RecipientStatus === UnRead) this.updateNotification(item);
    const { Title: Subject, Body, Attachments } = item;
    const data: NotificationContentData = { Subject, Body, Attachments };
    const dialog = this.dialogUtility.openDialog(NotificationContentDialogComponent, data, 'md');
    this.model.notificationDetailsDialog = dialog;
    dialog
      .afterClosed()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        this.model.notificationDetailsDialog = null;
        this.updateUrlWithNotificationId(null);
      });
    return true;
  }

  updateUrlWithNotificationId(notificationId: number | null): void {
    void this.navigation.updateUrl({ queryParams: { [NOTIFICATION_KEY]: notificationId } });
  }

  /** The one that a link opened may have been counted off together with all others. */
  updateNotificationCount(newCount: number): void {
    const count = Math.max(0, newCount);
    this.model.notificationsNotReadCount = count;
    this.menu.updateNotificationCount(count);
    if (environment.isNative) void NativeApi.Badge.setMobileNotificationBadge(count);
  }

  markAllAsRead(): void {
    this.whenDone(this.service.updateUserNotifications({ Id: 0, Type: MarkAll }, true).pipe(quietly()), () => {
      this.model.isAllNotificationsMarkedAsReadBefore = true;
      this.list.items.forEach((item) => item && (item.RecipientStatus = Read));
      this.updateNotificationCount(0);
    });
  }

  private showPage({ Data, Total, NotificationsNotReadCount: unread }: UserNotificationsPage): void {
    const { model } = this;
    model.totalNotifications = Total;
    model.isDataLoaded = true;
    for (const item of Data ?? []) item.Body = linkAddresses(item.Body);
    this.updateNotificationCount(unread);
    if (!model.isAllNotificationsMarkedAsReadBefore && unread > 0) this.markAllAsRead();
    const id = model.notificationIdToOpenAfterLoadData;
    model.notificationIdToOpenAfterLoadData = 0;
    if (id > 0) this.openNotificationDialog(id, Data ?? []);
  }

  /** An id that isn't in the list yet is looked for once more in the next page that arrives. */
  private openFromAddress(id: number): void {
    if (!(id > 0) || this.openNotificationDialog(id, this.list.items)) return;
    this.model.notificationIdToOpenAfterLoadData = id;
    // A phone says nothing of a message that comes while the app is in the background.
    if (this.model.isDataLoaded) this.list.refreshDataSource();
  }

  /** A push message about a notification that isn't in the list yet. */
  private showNew(url = ''): void {
    const id = Number(this.url.getParameterByName(NOTIFICATION_KEY, url));
    if (!(id > 0) || !this.model.isDataLoaded || this.list.items.some((item) => item?.NotificationId === id)) return;
    this.host.scrollIntoView();
    this.list.refreshDataSource();
  }

  /** Only "success" counts; the message of anything else shows by itself. */
  private whenDone(answer: Observable<JsonActionResult>, action: () => void): void {
    answer.pipe(filter((answer) => isAccepted(answer))).subscribe(action);
  }
}
