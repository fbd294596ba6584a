import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  Injector,
  OnInit,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ErrorStateMatcher } from '@angular/material/core';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions } from '@app/core/constants/actions';
import { AttachmentType } from '@app/core/enums/enums';
import { pressCount } from '@app/core/layers/press-count';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { MapService } from '@app/core/services/map.service';
import { settings } from '@app/core/settings/settings';
import { WidgetControlsUtility } from '@app/core/utilities/widget-controls.utility';
import { ImageUploaderComponent, type ImageUploaderOptions } from '@app/shared/custom-fields/files/image-uploader.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { EditorComponent } from '@app/shared/editor/editor.component';
import { mayLeaveTypedText } from '@app/shared/guards/typed-text';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ARE_YOU_SURE } from '@app/shared/requests/screen-requests';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { EventService } from '../records/event.service';
import type { EventEditVm } from '../records/event-edit-vm';
import { ScheduleService } from '../records/schedule.service';
import type { EditedSession } from './edited-event';
import { ManageScheduleManager } from './manage-schedule.manager';
import { EventCalendarChoiceComponent } from './sections/event-calendar-choice.component';
import { EventManagersComponent } from './sections/event-managers.component';
import { EventRegistrationComponent } from './sections/event-registration.component';
import { EventSessionsComponent } from './sections/event-sessions.component';
import { EventTimesComponent } from './sections/event-times.component';
import { FormSelectComponent } from './sections/form-select.component';
import { ManageEventAttendanceComponent } from './sections/manage-event-attendance.component';
import { ManageEventDonationComponent } from './sections/manage-event-donation.component';
import { ManageEventLocationComponent } from './sections/manage-event-location.component';
import { ManageEventPaymentComponent } from './sections/manage-event-payment.component';
import { ManageEventRepeatsComponent } from './sections/manage-event-repeats.component';
import { ManageSessionComponent } from './sections/manage-session.component';
import { SwitchPanelComponent } from './sections/switch-panel.component';

/** Makes, copies and edits an event, or edits one occurrence; its address says which. */
@Component({
  selector: 'manage-schedule',
  imports: [
    EditorComponent,
    EventCalendarChoiceComponent,
    EventManagersComponent,
    EventRegistrationComponent,
    EventSessionsComponent,
    EventTimesComponent,
    FormSelectComponent,
    FormsModule,
    IconComponent,
    ImageUploaderComponent,
    ManageEventAttendanceComponent,
    ManageEventDonationComponent,
    ManageEventLocationComponent,
    ManageEventPaymentComponent,
    ManageEventRepeatsComponent,
    ManageSessionComponent,
    MatInputModule,
    MobileActionDirective,
    ModalTemplateComponent,
    SkeletonComponent,
    SwitchPanelComponent,
    TranslatePipe,
  ],
  providers: [ManageScheduleManager],
  templateUrl: './schedule-main.component.html',
  styleUrl: './sections/section.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ScheduleMainComponent extends BaseComponent implements ModalPage, OnInit {
  readonly manager = inject(ManageScheduleManager);
  private readonly widgetControls = inject(WidgetControlsUtility);
  readonly model = this.manager.model;
  /** The second half of a double press on a session's buttons would store or leave the whole event. */
  protected readonly pressCount = pressCount;
  protected readonly managersHelpUrl = settings.links.eventManagersHelp;
  protected readonly titleErrors: ErrorStateMatcher = { isErrorState: () => this.model.isSaveTried && this.model.isTitleMissing };
  protected readonly imageUploaderOptions: Partial<ImageUploaderOptions> = {
    uploadUrl: Actions.Core.Event.uploadPhotoUrl,
    attachmentType: AttachmentType.EventPhoto,
    hasAltText: true,
    dimensions: { x: 920, y: 200 },
  };

  private opened?: EventEditVm;
  private readonly payment = viewChild(ManageEventPaymentComponent);
  private readonly donation = viewChild(ManageEventDonationComponent);
  private readonly repeats = viewChild(ManageEventRepeatsComponent);
  private readonly attendance = viewChild(ManageEventAttendanceComponent);
  private readonly banner = viewChild(ImageUploaderComponent);
  private readonly sessionEditor = viewChild(ManageSessionComponent);
  private readonly sessionElement = viewChild<ManageSessionComponent, ElementRef<HTMLElement>>(ManageSessionComponent, {
    read: ElementRef,
  });
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly events = inject(EventService);
  private readonly schedules = inject(ScheduleService);
  private readonly dialogs = inject(DialogService);
  private readonly hub = inject(ModalCommunication);
  protected readonly maps = inject(MapService);
  protected readonly navigation = inject(PnNavigation);

  protected get isBusy(): boolean {
    return this.manager.requests.isSaving || !!this.banner()?.isUploading;
  }

  closeDialog(): void {}

  closeDialogWithoutChangeUrl(): void {}

  setUrl(url: string): void {
    this.model.currentUrl = url;
    this.model.isNew = url.includes('/New');
    this.model.isEditInstance = url.includes('/EditInstance');
  }

  ngOnInit(): void {
    // An end that doesn't lie after the start is put right on the screen, and so saved; a whole day shows none.
    const keepOpened = ({ IsAllDayEvent, EndTime }: EventEditVm) =>
      (this.opened = { ...this.record(), ...(!IsAllDayEvent && { EndTime }) });
    this.manager.load(
      () => this.closeDialog(),
      (loaded) => afterNextRender(() => keepOpened(loaded), { injector: this.injector }),
    );
  }

  addUpdateSchedule(): void {
    const { model, manager } = this;
    if (model.selectedSession) return this.sessionEditor()?.submitForm();
    model.isSaveTried = true;
    const { payment, donation } = this.moneySections;
    payment?.submit();
    donation?.submit();
    const sections = [payment, donation, model.eventVm.IsRecurrence ? this.repeats() : undefined];
    if (!manager.isFormValid() || sections.some((section) => section && !section.isValid())) {
      return this.reveal('.mat-form-field-invalid, .field-error');
    }
    this.send(this.record());
  }

  cancel(): void {
    if (this.model.selectedSession) this.leaveSession();
    else this.closeDialog();
  }

  bookingEnabled(isOn: boolean): void {
    this.model.registrationChanged(isOn);
    this.attendance()?.fillAttendeeTypeList();
  }

  onDatePickerDayChanged({ day, days }: { day: Date; days: number }): void {
    this.manager.moveSessions(days);
    this.repeats()?.refreshEventEndDate(day, days);
  }

  submitSession(session: EditedSession): void {
    this.manager.addUpdateSession(session);
    this.reveal('pn-event-sessions');
  }

  /** What was typed into the event itself stays, and isn't asked about. */
  onBackFromSession(): void {
    this.manager.requests.listen(
      mayLeaveTypedText(this.sessionElement()!.nativeElement),
      (leaves) => leaves && this.leaveSession(),
    );
  }

  deleteSession(session: EditedSession): void {
    this.dialogs.openDefaultConfirmMsg(ARE_YOU_SURE, (isConfirmed) => {
      if (isConfirmed) this.manager.deleteSession(session);
    });
  }

  private leaveSession(): void {
    this.model.selectedSession = null;
    this.reveal('pn-event-sessions');
  }

  private get moneySections() {
    return this.model.eventVm.IsBookingEnabled ? { payment: this.payment(), donation: this.donation() } : {};
  }

  /** The whole event as the form has it. */
  private record(): EventEditVm {
    const { payment, donation } = this.moneySections;
    const record = {
      ...this.manager.recordToSave(),
      EventPayment: payment?.getValue() ?? null,
      EventDonation: donation?.getValue() ?? null,
    };
    this.repeats()?.setRecurrentEventProperties(record);
    return record;
  }

  private send(record: EventEditVm): void {
    const { requests } = this.manager;
    if (this.model.isNew) requests.save(this.events.createEvent(record), ({ ResultData }) => this.created(ResultData, record));
    else requests.save(this.manager.update(this.opened!, record), () => this.updated(record));
  }

  private created(eventId: number, { StartDate }: EventEditVm): void {
    if (this.manager.isCopyEvent()) {
      this.closeDialogWithoutChangeUrl();
      const startDate = StartDate.slice(0, 10);
      void this.navigation.navigate(`${Actions.Core.Event.eventDetailsPageUrl}/${eventId}?startDate=${startDate}`, true);
      return;
    }
    this.closeAndRefreshCalendar();
    if (this.getCurrentPageUrl().includes('Event')) this.hub.announceEventChanged();
  }

  private updated(payload: object): void {
    this.closeAndRefreshCalendar();
    this.schedules.announceChanged(payload);
  }

  private closeAndRefreshCalendar(): void {
    this.closeDialog();
    this.widgetControls.reloadControlData('calendarScheduler');
  }

  /** Once it is drawn, brings the first such element into view and puts the keyboard there. */
  private reveal(selector: string): void {
    const show = () => {
      const element = this.host.querySelector(selector);
      element?.scrollIntoView({ behavior: 'smooth', block: 'center' });
      element?.querySelector<HTMLElement>('input, mat-select, button')?.focus({ preventScroll: true });
    };
    afterNextRender(show, { injector: this.injector });
  }
}
