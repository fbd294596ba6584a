import { ComponentType } from '@angular/cdk/portal';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  inject,
  input,
  output,
  OutputEmitterRef,
  viewChild,
} from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { VolunteerStatus } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnDatePipe } from '@app/shared/pipes';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { EmailScheduleDialogComponent, type EmailScheduleDialogData } from '../email/email-schedule-dialog.component';
import { EmailVolunteersDialogComponent } from '../email/email-volunteers-dialog.component';
import type { VolunteerViewMode } from '../event/volunteer-view-mode';
import type { HostRequest } from '../host-request';
import type {
  AssignVolunteerDto,
  ReminderSettingDto,
  ScheduleEventVolunteerRoleDto,
  ScheduleRoleCountDto,
  ScheduleVolunteerRolesInfo,
  TemplateField,
  VolunteerStatusDto,
} from '../records/volunteer-records';
import { VolunteerRoleService } from '../records/volunteer-role.service';
import { VolunteerRemindersSettingsComponent } from '../reminders/volunteer-reminders-settings.component';
import { countLabel, isUpcoming } from '../volunteer-rules';
import { AssignVolunteerComponent } from './assign-volunteer.component';
import { EditScheduleRoleComponent } from './edit-schedule-role.component';
import { VolunteerRoleUsersComponent } from './volunteer-role-users.component';

/** The roles of one occurrence with their volunteers. The host owns the record and makes every change. */
@Component({
  selector: 'pn-volunteer-roles',
  imports: [
    AssignVolunteerComponent,
    EditScheduleRoleComponent,
    IconComponent,
    MatMenuModule,
    PnDatePipe,
    SkeletonComponent,
    TranslatePipe,
    VolunteerRemindersSettingsComponent,
    VolunteerRoleUsersComponent,
  ],
  templateUrl: './volunteer-roles.component.html',
  styleUrl: './volunteer-roles.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class VolunteerRolesComponent {
  readonly scheduleVolunteerRolesInfo = input.required<ScheduleVolunteerRolesInfo>();
  readonly eventId = input.required<number>();
  readonly viewMode = input.required<VolunteerViewMode>();
  readonly isRecurringInstanceEvent = input(false);
  readonly isFullScreen = input(false);
  readonly canEditSetup = input(false);

  readonly assignVolunteer = output<HostRequest<AssignVolunteerDto>>();
  readonly updateScheduleRole = output<HostRequest<ScheduleRoleCountDto>>();
  readonly changeVolunteerStatus = output<HostRequest<VolunteerStatusDto>>();
  readonly volunteerDeleted = output<HostRequest<number>>();
  readonly prev = output<HostRequest>();
  readonly next = output<HostRequest>();
  readonly updateToRemindersMode = output<void>();

  readonly model = {
    isLoading: false,
    isRemindersDisabled: false,
    selectedRoleName: '',
    selectedRoleReminderSettingDto: null as ReminderSettingDto | null,
    reminderTemplateFields: null as TemplateField[] | null,
  };

  protected readonly peopleRights = inject(PermissionService).holders.members;
  private readonly service = inject(VolunteerRoleService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly reminders = viewChild(VolunteerRemindersSettingsComponent);

  submitReminders(): ReminderSettingDto | null {
    return this.reminders()?.submit() ?? null;
  }

  protected get isUpcoming(): boolean {
    return isUpcoming(this.scheduleVolunteerRolesInfo().ScheduleDate);
  }

  protected get offersEmail(): boolean {
    const hasVolunteers = !!this.scheduleVolunteerRolesInfo().Roles?.some((role) => role.Volunteers?.length);
    return hasVolunteers && (this.peopleRights.email || this.isUpcoming);
  }

  protected countOf({ Volunteers, Count }: ScheduleEventVolunteerRoleDto): string {
    return countLabel(Volunteers?.filter(({ Status }) => Status !== VolunteerStatus.Refused).length ?? 0, Count);
  }

  /** The arrows stay enabled meanwhile: a disabled button would drop the keyboard's focus at every step. */
  protected walk(direction: OutputEmitterRef<HostRequest>): void {
    if (this.model.isLoading) return;
    this.model.isLoading = true;
    direction.emit({ data: undefined, callBack: () => (this.model.isLoading = false) });
  }

  protected openRoleReminders({ Id, Name }: ScheduleEventVolunteerRoleDto): void {
    const { model } = this;
    const release = () => (model.isRemindersDisabled = false);
    model.isRemindersDisabled = true;
    if (!model.reminderTemplateFields)
      this.requests.ask(this.service.getReminderTemplateFields(), (fields) => (model.reminderTemplateFields = fields));
    this.requests.ask(
      this.service.getReminder(Id),
      (reminder) => {
        release();
        if (!reminder) return;
        Object.assign(model, { selectedRoleReminderSettingDto: reminder, selectedRoleName: Name });
        this.updateToRemindersMode.emit();
      },
      release,
    );
  }

  protected emailSchedule(): void {
    const { ScheduleId, HasNext } = this.scheduleVolunteerRolesInfo();
    const data: EmailScheduleDialogData = { eventId: this.eventId(), scheduleId: ScheduleId, hasMoreInstances: HasNext };
    this.openOver(EmailScheduleDialogComponent, data);
  }

  protected emailVolunteers(): void {
    this.openOver(EmailVolunteersDialogComponent, this.scheduleVolunteerRolesInfo());
  }

  private openOver(dialog: ComponentType<unknown>, data: unknown): void {
    this.dialogs.openDialog(dialog, data, 'lg', this.isFullScreen() ? 'fullscreen' : '', true);
  }
}
