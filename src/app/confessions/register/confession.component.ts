/*
 * Runs the confession register: a paged report with a date range, from which confessions are
 * added, edited and deleted and two further dialogs are opened. Each list answer carries both rows
 * and reminder settings; the rows go to the list, the settings are kept in the model for the
 * settings dialog. The list reloads when members or confessions are announced as changed, while a
 * deletion made here takes out the single row.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { Grid } from '@app/core/constants/limits';
import { PermissionService } from '@app/core/permissions/permission.service';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { FabBtnDirective } from '@app/shared/floating-action/fab-btn.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { REPORT_PAGE, type ReportColumn, ReportPageComponent } from '@app/shared/report-page/report-page';
import { ARE_YOU_SURE, ScreenRequests } from '@app/shared/requests/screen-requests';
import { ConfessionService } from '../confession.service';
import { ConfessionMenuComponent } from '../confession-menu.component';
import { editConfessionAddress, newConfessionAddress } from '../editor/editor-address';
import { SpiritualExerciseComponent } from '../exercises/spiritual-exercise.component';
import { ManageConfessionCommunicationService } from '../manage-confession-communication.service';
import { NotesComponent } from '../notes.component';
import type {
  ConfessionNotificationSettingsDto,
  ConfessionRowDto,
  ConfessionsFilterDto,
  ConfessionsListDto,
} from '../records/confession-records';
import { ConfessionNotificationSettingsComponent } from './confession-notification-settings.component';

/**
 * The complete set of columns, shared by all instances. The component filters it into an array of
 * its own and leaves this one untouched.
 */
const COLUMNS: ReportColumn<ConfessionRowDto>[] = [
  { field: 'MemberName', headerKey: 'common.name', personId: (row) => row.MemberId, photo: (row) => row.PhotoPath },
  { field: 'MemberMobile', headerKey: 'manageMemberFields.fields.Mobile', isContact: true },
  { field: 'MemberEmail', headerKey: 'common.Email', isContact: true, wideOnly: true, roomyOnly: true },
  { field: 'Birthdate', headerKey: 'manageMemberFields.fields.BirthDate', isDate: true, wideOnly: true, roomyOnly: true },
  { field: 'ConfessionDate', headerKey: 'confession.ConfessionDate', isDate: true },
  { field: 'Notes', headerKey: 'common.Notes', wideOnly: true },
  { field: 'Actions' },
];

/** The church service's confessions, the latest first. */
@Component({
  selector: 'pn-confessions',
  imports: [
    ConfessionMenuComponent,
    DateRangeComponent,
    FabBtnDirective,
    IconComponent,
    MobileActionDirective,
    NotesComponent,
    REPORT_PAGE,
    TranslatePipe,
  ],
  templateUrl: './confession.component.html',
  styleUrl: './confession.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfessionComponent extends BaseComponent implements OnInit {
  /**
   * Null until the first list answer arrives. A settings dialog opened before then gets null and
   * starts from its own defaults.
   */
  readonly model = { notificationSettingsDataDialog: null as ConfessionNotificationSettingsDto | null };
  protected readonly rights = inject(PermissionService).holders;
  /**
   * Either right is enough to see notes. This field must stay above columns, because initialisers
   * run from top to bottom and an undefined value there would hide the Notes column from
   * everybody.
   */
  private readonly seesNotes = this.rights.confessionsNotes.read || this.rights.confessionsNotes.add;
  protected readonly service = inject(ConfessionService);
  /**
   * keepSettings takes the reminder settings out of the answer and passes on only the rows. A null
   * answer skips it and reaches the list as null, so the settings already kept survive.
   */
  protected readonly list = new ListPage<ConfessionsFilterDto, ConfessionRowDto>(
    inject(DestroyRef),
    { Page: 1, PageSize: Grid.defaultPageSizeGridDesktop, StartDate: null, EndDate: null },
    (filter) => this.service.listConfessions(filter).pipe(map((answer) => answer && this.keepSettings(answer))),
  );
  /**
   * Without either notes right the seven columns become six; the others stay in order.
   */
  protected readonly columns = COLUMNS.filter(({ field }) => field !== 'Notes' || this.seesNotes);
  /**
   * A required view query throws when read before the view exists, so it is read only inside the
   * delete callback.
   */
  private readonly report = viewChild.required(ReportPageComponent);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly modals = inject(PnModalService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly hub = inject(ModalCommunication);
  private readonly changes = inject(ManageConfessionCommunicationService);

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    // Rows show the person's name, photo and contact data, so a change to members makes them stale
    // as well.
    this.list.reloadOn(this.hub.membersChangeAnnounced$);
    this.list.reloadOn(this.changes.confessionChangedAnnounced$);
    this.list.load();
  }

  protected addConfession(): void {
    this.modals.openModal(newConfessionAddress());
  }

  protected editConfession({ Id }: ConfessionRowDto): void {
    this.modals.openModal(editConfessionAddress(Id));
  }

  /**
   * Once the deletion is through, the row is taken out of the report's table by its Id, without
   * asking for the list again here.
   */
  protected deleteConfession({ Id }: ConfessionRowDto): void {
    this.requests.confirmAndSave(
      ARE_YOU_SURE,
      () => this.service.deleteConfession(Id),
      () => this.report().table().removeRowFromGrid(Id),
    );
  }

  protected openSpritualExerciseModal(): void {
    this.dialogs.openDialog(SpiritualExerciseComponent, null, 'md');
  }

  /**
   * Passes in the settings last kept, whether they came from a list answer or from an earlier save
   * in this dialog.
   */
  protected openNotificationSettingsModal(): void {
    const { model } = this;
    const dialog = this.dialogs.openDialog(
      ConfessionNotificationSettingsComponent,
      model.notificationSettingsDataDialog,
      'lg',
      '',
      true,
    );
    // A dialog closed without a result leaves the kept settings alone. A saved result replaces
    // them at once, so opening the dialog again shows the new values without waiting for the list
    // to reload.
    this.requests.listen(dialog.beforeClosed(), (saved) => {
      if (saved) model.notificationSettingsDataDialog = saved;
    });
  }

  /** The reminder settings come with every page of the list. */
  private keepSettings({ DataSource, ...settings }: ConfessionsListDto) {
    // Everything in the answer except DataSource lands in settings, and each loaded page
    // overwrites what was kept before.
    this.model.notificationSettingsDataDialog = settings;
    return DataSource;
  }
}
