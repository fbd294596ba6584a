import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideState, provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { UserNotificationStatus, UserNotificationUpdateType, UserNotificationVm } from '@app/communication';
import { fcmFeature } from '@app/core/push/fcm';
import { Globals } from '@app/core/state/globals';
import { PlayedServer, playServer } from '@app/core/testing/data-layer';
import { userSettings } from '@app/core/testing/records';
import { NotificationsComponent } from './notifications.component';

const { UnRead, Read } = UserNotificationStatus;
const { MarkAll, MarkAsUnread } = UserNotificationUpdateType;

describe('NotificationsComponent', () => {
  let server: PlayedServer;
  let fixture: ComponentFixture<NotificationsComponent>;

  const badge = () => TestBed.inject(Globals).currentUserSettingsVm!.NotificationCount;
  const item = (at: number) => fixture.componentInstance.list.items[at]!;
  const updates = () => server.requests('UpdateUserNotifications').map(({ request }) => request.body.Type);

  const open = (unread: number) => {
    server = playServer(provideTranslateService(), provideStore(), provideState(fcmFeature));
    TestBed.inject(Globals).currentUserSettingsVm = userSettings();
    fixture = TestBed.createComponent(NotificationsComponent);
    const rows = [1, 2, 3].map(
      (Id) => ({ Id, NotificationId: Id, Body: '', RecipientStatus: Id <= unread ? UnRead : Read }) as UserNotificationVm,
    );
    server.answer('GetUserNotifications', { Data: rows, Total: 3, ServerPaging: true, NotificationsNotReadCount: unread });
  };

  beforeEach(() =>
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        observe() {}
        unobserve() {}
        disconnect() {}
      },
    ),
  );

  it.each([3, 0])('marks everything read when it opens with %i unread, and leaves the marks made afterwards', (unread) => {
    open(unread);
    if (unread) expect(server.answer('UpdateUserNotifications').request.body).toEqual({ Id: 0, Type: MarkAll });
    expect([badge(), item(0).RecipientStatus]).toEqual([0, Read]);
    fixture.componentInstance.updateNotification(item(0));
    expect(server.answer('UpdateUserNotifications').request.body).toEqual({ Id: 1, Type: MarkAsUnread });
    expect([badge(), item(0).RecipientStatus]).toEqual([1, UnRead]);
    fixture.componentInstance.list.refreshDataSource();
    server.answer('GetUserNotifications', { Data: [item(0)], Total: 1, ServerPaging: true, NotificationsNotReadCount: 1 });
    expect(updates()).toEqual([]);
  });

  it('removes a notification only when the server has removed it', () => {
    open(0);
    fixture.componentInstance.deleteNotification(item(0));
    server.answer('DeleteUserNotification', null, { Type: 'error' });
    expect(fixture.componentInstance.list.items.length).toBe(3);
    fixture.componentInstance.deleteNotification(item(0));
    server.answer('DeleteUserNotification');
    expect(fixture.componentInstance.list.items.map((one) => one?.Id)).toEqual([2, 3]);
  });
});
