import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatRadioModule } from '@angular/material/radio';
import { Routes } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { FrequencyType } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { FcmActions, fcmFeature } from '@app/core/push/fcm';
import { environment } from '@app/core/settings/environment';
import { TranslateService } from '@app/core/translate/translate.service';
import { SelectComponent } from '@app/shared/controls/select.component';
import { CanDeactivateGuard, type GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { UnsavedChanges } from '@app/shared/guards/unsaved-changes';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SlideToggleComponent } from '@app/shared/toggles/slide-toggle.component';
import type { NotificationChurchServiceVm, NotificationSettingDto } from '../records/notification-settings';
import { entriesToSave, type NotificationChoices, notificationChoices } from './notification-choices';
import {
  NotificationSettingsActions,
  notificationSettingsProviders,
  selectNotificationSettings,
} from './notification-settings.store';

/** Which push notifications a staff user gets. */
@Component({
  imports: [
    FormsModule,
    IconComponent,
    MatRadioModule,
    MobileActionDirective,
    NgTemplateOutlet,
    SelectComponent,
    SlideToggleComponent,
    TranslatePipe,
  ],
  templateUrl: './notifications-settings.component.html',
  styleUrl: './notifications-settings.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NotificationsSettingsComponent extends BaseComponent implements GuardedPage, OnInit {
  private readonly store = inject(Store);
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  protected readonly rights = inject(PermissionService).holders;
  protected readonly pushStatus = this.store.selectSignal(fcmFeature.selectPushNotificationStatus);
  protected readonly frequency = FrequencyType;
  protected readonly model = {
    data: null as NotificationChoices | null,
    availableChurchServices: [] as NotificationChurchServiceVm[],
    selectedChurchServiceId: 0,
    isNative: environment.isNative,
    weekDays: this.translate.getDaysOfWeekList(),
    daysOfMonth: [
      { Key: 1, Value: this.translate.instant('dayNumber.firstDay') },
      { Key: 15, Value: this.translate.instant('dayNumber.fifteen') },
      { Key: 25, Value: this.translate.instant('dayNumber.twentyfive') },
    ],
  };
  private readonly changes = new UnsavedChanges(() => [this.model.data, this.model.selectedChurchServiceId]);

  protected get chosenService(): NotificationChurchServiceVm | undefined {
    return this.model.availableChurchServices.find(({ Id }) => Id === this.model.selectedChurchServiceId);
  }

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.requests.listen(this.store.select(selectNotificationSettings), (state) => {
      if (!state.Model) return;
      const data = notificationChoices(state);
      Object.assign(this.model, {
        data,
        availableChurchServices: state.AvailableChurchServices,
        selectedChurchServiceId: data.birthdays.ServiceId,
      });
      this.changes.saved();
    });
    this.store.dispatch(NotificationSettingsActions.fetch());
  }

  canDeactivate(): Observable<boolean> {
    return this.changes.canDeactivate();
  }

  /** A monthly report needs a day. */
  protected setFrequency(report: NotificationSettingDto, frequency: FrequencyType): void {
    report.RecurringType = frequency;
    if (frequency === FrequencyType.Monthly) report.DayOfMonth ||= 1;
  }

  protected saveNotificationSettings(data: NotificationChoices): void {
    this.store.dispatch(NotificationSettingsActions.save({ payload: entriesToSave(data, this.model.selectedChurchServiceId) }));
  }

  protected activePushNotification(): void {
    this.store.dispatch(FcmActions.askToAllowNotification());
  }
}

export const notificationsSettingsRoutes: Routes = [
  {
    path: '',
    component: NotificationsSettingsComponent,
    canDeactivate: [CanDeactivateGuard],
    providers: notificationSettingsProviders,
  },
];
