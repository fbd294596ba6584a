/*
 * Shows one event's volunteers in a dialog and switches between the main view, the set-up, the
 * reminders and the sheet. The state lives in EventVolunteerManager, which is provided here and so
 * lasts as long as the dialog. This class reads the ids from the address, starts the first reading
 * and hands over what the set-up and reminder views submit. setUrl has to run before ngOnInit,
 * because the reading takes its ids from the model.
 */
import { ChangeDetectionStrategy, Component, inject, OnInit, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Constants } from '@app/core/constants/constants';
import { UrlUtility } from '@app/core/utilities/url.utility';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { NotLoadedComponent } from '../not-loaded.component';
import { VolunteerRolesComponent } from '../occurrence/volunteer-roles.component';
import { VolunteerRolesSetupComponent } from '../setup/volunteer-roles-setup.component';
import { VolunteerSheetComponent } from '../sheet/volunteer-sheet.component';
import { EventVolunteerManager } from './event-volunteer.manager';
import type { VolunteerViewMode } from './volunteer-view-mode';

/**
 * Modes without an entry get the general title.
 */
const TITLES: Partial<Record<VolunteerViewMode, string>> = { sheet: 'volunteers.sheet', reminders: 'volunteers.reminder' };

/** The staff's one screen for the volunteers of an event. */
@Component({
  imports: [
    IconComponent,
    MobileActionDirective,
    ModalTemplateComponent,
    NotLoadedComponent,
    SkeletonComponent,
    TranslatePipe,
    VolunteerRolesComponent,
    VolunteerRolesSetupComponent,
    VolunteerSheetComponent,
  ],
  templateUrl: './event-volunteer.component.html',
  styles: `
    .invitation {
      max-width: 34rem;
      margin: var(--space-5) auto;
      padding: var(--space-5) var(--space-4);
      border: 2px dashed var(--line);
      border-radius: var(--corner-m);
      color: var(--text-soft);
      text-align: center;
    }
  `,
  providers: [EventVolunteerManager],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EventVolunteerComponent implements ModalPage, OnInit {
  protected readonly manager = inject(EventVolunteerManager);
  private readonly url = inject(UrlUtility);
  /**
   * The manager's own object, not a copy: what is written here is what its requests read.
   */
  readonly model = this.manager.model;
  protected readonly sheet = viewChild(VolunteerSheetComponent);
  /**
   * Undefined while that view isn't drawn, which save relies on.
   */
  private readonly setup = viewChild(VolunteerRolesSetupComponent);
  private readonly roles = viewChild(VolunteerRolesComponent);

  protected get titleKey(): string {
    return TITLES[this.model.viewMode] ?? 'volunteers.title';
  }

  /**
   * The two modes in which something may have been typed but not saved.
   */
  protected get isEditing(): boolean {
    return this.model.viewMode === 'setUpView' || this.model.viewMode === 'reminders';
  }

  /** "12" or "12?sid=345": the event, and the occurrence if one is meant. */
  setUrl(url: string): void {
    // For "12?sid=345" parseInt stops at the question mark and gives 12. Without a slash
    // lastIndexOf gives -1, so the slice starts at 0 and keeps the whole text. Anything that isn't
    // a number becomes 0.
    this.model.eventId = parseInt(url.slice(url.lastIndexOf('/') + 1)) || 0;
    // Becomes 0 when no occurrence is named; the answer to the first reading then sets the real
    // id.
    this.model.scheduleId = Number(this.url.getParameterByName(Constants.QueryStrings.scheduleId, url)) || 0;
  }

  closeDialog(): void {}

  ngOnInit(): void {
    this.manager.getScheduleVolunteers();
  }

  protected leaveStep(frame: ModalTemplateComponent): void {
    // Goes through the manager, since after an unanswered set-up the roles have to be read again.
    const leave = () => this.manager.showMainView();
    if (this.isEditing) frame.askFirst(leave);
    else leave();
  }

  protected save(): void {
    // A view that isn't drawn yields undefined, and then nothing is sent for it.
    const [setup, reminder] = [this.setup()?.submit(), this.roles()?.submitReminders()];
    if (setup) this.manager.saveSetup(setup);
    if (reminder) this.manager.saveReminder(reminder);
  }

  /** The sheet asks for its first range while it is being drawn, when the Download button has been drawn already. */
  protected openSheet(): void {
    // Setting the flag before the sheet is drawn keeps it from changing under the button in the
    // same pass. getVolunteersSheet clears it with the answer.
    Object.assign(this.model, { viewMode: 'sheet', isLoadingVolunteerSheet: true });
  }
}
