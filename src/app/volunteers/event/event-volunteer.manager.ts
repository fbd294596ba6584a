/*
 * Loads the roles and volunteers of one occurrence into a model that the views draw from, and
 * sends the changes made there. Set-up and reminders are saved through saveView, one at a time,
 * and a success leads back to the main view. Changes to single roles or volunteers go through
 * change: an accepted one is applied to the shown data in place, and the asking view is told
 * through its callBack. Those that touch volunteers are followed by a quiet reading, which brings
 * in what the server worked out.
 */
import { DestroyRef, inject, Injectable } from '@angular/core';
import { Observable, Subscription, switchMap } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { Constants } from '@app/core/constants/constants';
import { quietly } from '@app/core/data/failures';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { KeyValue } from '@app/core/data/key-value';
import { RoleType } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { askToConfirm } from '@app/shared/dialogs/loaded-dialogs';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { HostRequest } from '../host-request';
import { ScheduleVolunteerService } from '../records/schedule-volunteer.service';
import { VolunteerService } from '../records/volunteer.service';
import type {
  AssignVolunteerDto,
  EventVolunteerRoleDto,
  ReminderSettingDto,
  ScheduleRoleCountDto,
  ScheduleVolunteerRolesInfo,
  SetupRoleDto,
  VolunteerDto,
  VolunteersSheetFilterDto,
  VolunteersSheetScheduleDto,
  VolunteerStatusDto,
} from '../records/volunteer-records';
import { VolunteerRoleService } from '../records/volunteer-role.service';
import { mergedSetup, setupOf } from '../setup/setup-rows';
import type { VolunteerViewMode } from './volunteer-view-mode';

/**
 * Holds the occurrence that is shown and makes the requests of the dialog's views. Answers may come in any order and
 * after a walk to another occurrence, so each looks its row up by id in what is shown then.
 */
@Injectable()
export class EventVolunteerManager {
  /**
   * Shared with the component and changed field by field; the object itself stays the same.
   */
  readonly model = {
    viewMode: 'loading' as VolunteerViewMode,
    eventId: 0,
    scheduleId: 0,
    scheduleVolunteerRolesInfo: null as ScheduleVolunteerRolesInfo | null,
    canEditSetup: false,
    /** A copy that the set-up changes; Cancel drops it. */
    setupRoleDto: null as SetupRoleDto | null,
    leaders: [] as KeyValue<number, string>[],
    sheetVolunteerRoles: [] as VolunteersSheetScheduleDto[],
    isFullScreen: false,
    hasFailed: false,
    loadingEventVolunteerRoles: false,
    isSaveInProgress: false,
    isLoadingVolunteerSheet: false,
  };

  /**
   * The manager is provided by the dialog's component, so this DestroyRef is that of the
   * component.
   */
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly occurrences = inject(ScheduleVolunteerService);
  private readonly roles = inject(VolunteerRoleService);
  private readonly volunteers = inject(VolunteerService);
  private readonly modals = inject(PnModalService);
  private readonly translate = inject(TranslateService);
  private readonly rights = inject(PermissionService).holders.scheduleDates;
  /**
   * False when no user settings are there.
   */
  private readonly isGroupLeader = inject(Globals).currentUserSettingsVm?.SecurityRoleType === RoleType.GroupLeader;
  /**
   * The event's roles as the server last gave them. Undefined means that they must be read before
   * the set-up can open.
   */
  private storedRoles?: EventVolunteerRoleDto[];
  /** As the set-up began with them. */
  private openedRoles: EventVolunteerRoleDto[] = [];
  /** A set-up was sent since the occurrence was read; it may be stored even though no answer said so. */
  private isSetupUnsure = false;
  /**
   * Shared by the first reading and by the steps to the next or previous occurrence, so that a new
   * reading can drop either.
   */
  private occurrenceRequest?: Subscription;
  private refreshRequest?: Subscription;
  private sheetRequest?: Subscription;

  getScheduleVolunteers(): void {
    const { model } = this;
    const failed = () => (model.hasFailed = true);
    Object.assign(model, { viewMode: 'loading', hasFailed: false });
    // Has to be cleared before showMainView runs at the end of this reading, or that would start
    // the next reading, without end.
    this.isSetupUnsure = false;
    // An answer still under way, also one from walk, would otherwise replace what is read now.
    this.occurrenceRequest?.unsubscribe();
    this.occurrenceRequest = this.requests.load(
      this.occurrences.getScheduleVolunteers(model.eventId, model.scheduleId),
      (answer) => {
        // The view mode stays 'loading' then, with hasFailed set beside it.
        if (!answer) return failed();
        // A group leader's right to edit alone is not enough.
        model.canEditSetup = answer.IsGroupLeaderAllowToAccess || (!this.isGroupLeader && this.rights.edit);
        // Comes before showMainView, which picks the view by the roles stored here.
        this.show(answer.ScheduleVolunteerRolesInfo);
        return this.showMainView();
      },
    );
  }

  showMainView(): void {
    // The roles on show may be older than what the server holds, so they are read again instead of
    // shown. That reading ends in this method once more, with the flag cleared.
    if (this.isSetupUnsure) return this.getScheduleVolunteers();
    // An occurrence without roles offers the set-up button instead of an empty list.
    this.model.viewMode = this.model.scheduleVolunteerRolesInfo?.Roles?.length ? 'scheduleRoles' : 'setUpButton';
  }

  next(request: HostRequest): void {
    this.walk(this.occurrences.getNextScheduleVolunteers(this.model.scheduleId), request);
  }

  prev(request: HostRequest): void {
    this.walk(this.occurrences.getPreviousScheduleVolunteers(this.model.scheduleId), request);
  }

  openSetupMode(): void {
    const { model } = this;
    // With the roles at hand the set-up opens at once. They are kept twice: openedRoles stays as
    // the state to compare with, while setupOf builds what the user edits.
    if (this.storedRoles) {
      this.openedRoles = this.storedRoles;
      Object.assign(model, { setupRoleDto: setupOf(model.eventId, this.storedRoles), viewMode: 'setUpView' });
      return;
    }
    // Needed after an answer and after a failure alike, or the button would keep waiting.
    const release = () => (model.loadingEventVolunteerRoles = false);
    model.loadingEventVolunteerRoles = true;
    this.requests.ask(
      this.roles.getEventVolunteerRoles(model.eventId),
      (answer) => {
        release();
        if (!answer) return;
        // Missing roles must become an empty array. That counts as present when this method calls
        // itself below, whereas null would send the same request again and again.
        this.storedRoles = answer.Roles ?? [];
        model.leaders = answer.Members;
        this.openSetupMode();
      },
      release,
    );
  }

  /** With a role go its volunteers, on all dates. */
  saveSetup(setup: SetupRoleDto): void {
    // Only roles that were there when the set-up opened need the question. With 3, 5 and 8 opened
    // and 5 in DeletedRoles, the name of 5 is asked about; an id that isn't among the opened ones
    // is passed over.
    const removed = this.openedRoles.filter(({ Id }) => setup.DeletedRoles.includes(Id));
    if (!removed.length) return this.storeSetup(setup);
    const roles = removed.map(({ Name }) => Name).join(', ');
    const msg = this.translate.instantHtml('volunteers.confirmRemoveRoles', { roles });
    // Without a yes nothing is sent, and the set-up stays open as it was.
    askToConfirm({ msg }, (isConfirmed) => isConfirmed && this.storeSetup(setup));
  }

  private storeSetup(setup: SetupRoleDto): void {
    // Held in a local variable because openSetupMode may replace the field before the answer
    // comes.
    const opened = this.openedRoles;
    // Dropped before sending, not after: if the answer gets lost, the next set-up then reads the
    // roles afresh instead of opening with old ones.
    this.storedRoles = undefined;
    this.isSetupUnsure = true;
    // Reads the roles as they are stored now and saves only after that, so mergedSetup gets three
    // states: as opened, as edited and as stored. If the reading yields nothing, the opened roles
    // stand in for the stored ones.
    const request = this.roles
      .getEventVolunteerRoles(setup.EventId)
      .pipe(
        switchMap((stored) =>
          this.roles.setupEventVolunteerRole(mergedSetup(opened, setup, stored ? (stored.Roles ?? []) : opened)),
        ),
      );
    // The saved roles spare the next set-up a request. The reading that follows also clears
    // isSetupUnsure.
    this.saveView(request, (roles) => {
      this.storedRoles = roles;
      this.getScheduleVolunteers();
    });
  }

  saveReminder(reminder: ReminderSettingDto): void {
    this.saveView(this.roles.saveReminder(reminder), () => this.showMainView());
  }

  assignVolunteer(request: HostRequest<AssignVolunteerDto>): void {
    // An empty answer means that nobody was assigned, and the view is told false. People already
    // on show are left out: if 21 and 22 were added and a refresh has brought 21 already, only 22
    // is appended. When the role is no longer shown, the change still counts as done.
    this.changeAndRefresh(this.volunteers.assignVolunteerToRole(request.data), request, (added) => {
      if (!added?.length) return false;
      const role = this.roleWithId(request.data.ScheduleEventVolunteerRoleId);
      if (role) role.Volunteers = [...(role.Volunteers ?? []), ...added.filter(({ Id }) => !this.volunteerWithId(Id))];
      return true;
    });
  }

  updateScheduleRole(request: HostRequest<ScheduleRoleCountDto>): void {
    // A count leaves the volunteers as they are, so no reading follows here.
    this.change(this.occurrences.updateScheduleEventVolunteerRole(request.data), request, () => {
      const role = this.roleWithId(request.data.ScheduleEventVolunteerRoleId);
      if (role) role.Count = request.data.Count;
    });
  }

  changeVolunteerStatus(request: HostRequest<VolunteerStatusDto>): void {
    this.changeAndRefresh(this.volunteers.changeVolunteerStatus(request.data), request, () => {
      // Searched across all roles, as the request names only the volunteer.
      const volunteer = this.volunteerWithId(request.data.VolunteerId);
      if (volunteer) volunteer.Status = request.data.Status;
    });
  }

  deleteVolunteer(request: HostRequest<number>): void {
    this.changeAndRefresh(this.volunteers.deleteVolunteer(request.data), request, () => {
      for (const role of this.shownRoles) role.Volunteers = role.Volunteers?.filter(({ Id }) => Id !== request.data);
    });
  }

  /** A newer range takes the place of one that still loads. */
  getVolunteersSheet({ data, callBack }: HostRequest<VolunteersSheetFilterDto>): void {
    const { model } = this;
    // A null answer empties the sheet and reports false; a sheet without rows still reports true.
    const show = (sheet: VolunteersSheetScheduleDto[] | null) => {
      Object.assign(model, { sheetVolunteerRoles: sheet ?? [], isLoadingVolunteerSheet: false });
      callBack(!!sheet);
    };
    model.isLoadingVolunteerSheet = true;
    this.sheetRequest?.unsubscribe();
    this.sheetRequest = this.requests.load(this.occurrences.getVolunteersSheet(data), show);
  }

  /**
   * Where there is no further occurrence, or the request fails, the present one stays on show and
   * the view is told false.
   */
  private walk(request: Observable<ScheduleVolunteerRolesInfo | null>, { callBack }: HostRequest): void {
    this.occurrenceRequest = this.requests.ask(
      request,
      (info) => {
        if (info) this.show(info);
        callBack(!!info);
      },
      () => callBack(false),
    );
  }

  /** The address follows without a new entry in the history: a reload stays here, and Back leaves the dialog. */
  private show(info: ScheduleVolunteerRolesInfo): void {
    // scheduleId has to follow the answer, since next, prev and the refresh all start from it. A
    // dialog opened with 0 gets its real id here.
    Object.assign(this.model, { scheduleVolunteerRolesInfo: info, scheduleId: info.ScheduleId });
    const query = `${Constants.QueryStrings.scheduleId}=${info.ScheduleId}`;
    this.modals.navigateToModalUrl(`${Actions.Core.Event.eventVolunteersUrl}/${this.model.eventId}?${query}`, true);
  }

  private saveView<Data>(request: Observable<JsonActionResult<Data>>, saved: (data: Data) => void): void {
    // A second save during the first is dropped without a word. The flag falls after a failure
    // too, and after a success only once saved has run, because change applies the data before it
    // calls back.
    if (this.model.isSaveInProgress) return;
    this.model.isSaveInProgress = true;
    this.change(request, { callBack: () => (this.model.isSaveInProgress = false) }, saved);
  }

  /** `apply` takes an accepted change into what is shown; it answers false when nothing came of it. */
  private change<Data>(
    request: Observable<JsonActionResult<Data>>,
    { callBack }: Pick<HostRequest, 'callBack'>,
    apply: (data: Data) => boolean | void,
  ): void {
    // Only an explicit false means that nothing came of the change. An apply that returns nothing
    // counts as done, so undefined gives true.
    this.requests.save(request, ({ ResultData }) => callBack(apply(ResultData) !== false), {
      alongside: true,
      notSaved: () => callBack(false),
    });
  }

  /**
   * Also after a change that failed: its answer may have been lost on the way. And a change to one role can begin or
   * end the same person's conflict in another. Each change drops the reading that began before it.
   */
  private changeAndRefresh<Data>(
    request: Observable<JsonActionResult<Data>>,
    host: Pick<HostRequest, 'callBack'>,
    apply: (data: Data) => boolean | void,
  ): void {
    // The wrapping is done around callBack because apply isn't reached when a change fails. The
    // view is told first and the reading starts after that.
    const callBack = (isDone: boolean) => {
      host.callBack(isDone);
      this.refreshVolunteers();
    };
    this.change(request, { callBack }, apply);
  }

  /** The user asked for nothing here, so a failure is passed over. */
  private refreshVolunteers(): void {
    // Uses the ids of the occurrence on show at this moment, which may differ from the one the
    // change was made in.
    const read = this.occurrences.getScheduleVolunteers(this.model.eventId, this.model.scheduleId);
    this.refreshRequest?.unsubscribe();
    this.refreshRequest = this.requests.ask(read.pipe(quietly()), (answer) => {
      // Only the volunteers are taken over; the other fields of a role stay as shown. Roles that
      // are no longer on show are passed over, and a missing answer changes nothing.
      for (const { Id, Volunteers } of answer?.ScheduleVolunteerRolesInfo.Roles ?? []) {
        const role = this.roleWithId(Id);
        if (role) role.Volunteers = Volunteers;
      }
    });
  }

  /**
   * Looked up anew at each use, so a late answer meets the occurrence shown by then. Before the
   * first reading the list is empty.
   */
  private get shownRoles() {
    return this.model.scheduleVolunteerRolesInfo?.Roles ?? [];
  }

  private roleWithId(id: number) {
    return this.shownRoles.find(({ Id }) => Id === id);
  }

  private volunteerWithId(id: number): VolunteerDto | undefined {
    return this.shownRoles.flatMap((role) => role.Volunteers ?? []).find(({ Id }) => Id === id);
  }
}
