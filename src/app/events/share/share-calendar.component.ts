/*
 * Builds the addresses and frame codes with which a church's calendar and its coming events can be
 * shown elsewhere. The choices live in `model`, and the getters put the texts together from it at
 * each read, so a changed colour, view or selection shows up without any further step. The frame
 * codes extend the plain links with display options, and both pass their colour through
 * `digitsOf`. The calendars themselves come in with the dialog's `data`; nothing is requested or
 * stored here.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { CalendarView } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { joinAddress } from '@app/core/utilities/join-address';
import { ColorPickerComponent } from '@app/shared/color-picker/color-picker.component';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { LinkFieldComponent } from '@app/shared/qr-code/link-field.component';
import { SlideToggleComponent } from '@app/shared/toggles/slide-toggle.component';
import { ALL_CALENDARS } from '../records/calendar-item';
import type { CalendarVm } from '../records/calendar-vm';
import { calendarFrameCode } from './frame-code';

const OFFERED_VIEWS = [CalendarView.Day, CalendarView.Week, CalendarView.Month, CalendarView.Agenda];

/** Hands out the calendar and the coming events: as links, as frames for the church's web site, and as feeds. */
@Component({
  imports: [
    ColorPickerComponent,
    FormsModule,
    LinkFieldComponent,
    MatRadioModule,
    ModalTemplateComponent,
    MultiSelectComponent,
    SelectComponent,
    SlideToggleComponent,
    TranslatePipe,
  ],
  templateUrl: './share-calendar.component.html',
  styles: `
    section {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-3);
    }

    section + section {
      margin-top: var(--space-4);
      padding-top: var(--space-4);
      border-top: 1px solid var(--line);
    }

    h3,
    p {
      margin: 0;
    }

    h3 {
      font-size: var(--text-l);
    }

    .name {
      display: block;
      margin-bottom: var(--space-1);
      font-weight: 500;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ShareCalendarComponent extends OperationDialog<{ calendersList: CalendarVm[] }> {
  private readonly globals = inject(Globals);
  private readonly translate = inject(TranslateService);
  /**
   * The dialog needs the user's settings to be present when it opens: without them, `calendarLink`
   * would throw while the component is being created.
   */
  private readonly user = this.globals.currentUserSettingsVm!;
  /**
   * With `||` an empty colour falls back to the app's default as well, not only a missing one.
   */
  private readonly churchColor = this.globals.ApplicationSettings?.Color || this.globals.defaultAppPrimaryColor;
  /**
   * Undefined when the list holds no system calendar with the id `ALL_CALENDARS`; `myFollowUpLink`
   * then has no address either.
   */
  private readonly feedOfAll = this.data.calendersList.find(({ Id, IsSystem }) => IsSystem && Id === ALL_CALENDARS)?.Url;

  protected readonly rights = inject(PermissionService).holders;
  /**
   * The entry for all calendars is taken out of `specificCalendarsList`, since
   * `allCalendarsSelected` expresses that choice. `myFollowUpLink` is falsy unless both the feed
   * and the user's id exist, and `FollowUp/` is appended to the feed's address without a separator
   * of its own.
   */
  protected readonly model = {
    calendarOptions: {
      color: this.churchColor,
      defaultView: CalendarView.Agenda,
      defaultViewsList: OFFERED_VIEWS.map((Key) => ({ Key, Value: this.translate.instant(`common.${Key}`) })),
    },
    upcomingEventsOptions: { color: this.churchColor, showTitle: false, showLogo: false },
    allCalendarsSelected: true,
    selectedCals: [] as string[],
    specificCalendarsList: this.data.calendersList.filter(({ Id }) => Id !== ALL_CALENDARS),
    myFollowUpLink:
      this.feedOfAll && this.user.CurrentLoggedInScId && `${this.feedOfAll}FollowUp/${this.user.CurrentLoggedInScId}`,
  };
  protected readonly calendarLink = joinAddress(this.user.FullDomainName, 'Calendar', this.user.CurrentChurchServiceId);

  protected get calendarEmbed(): string {
    const { color, defaultView } = this.model.calendarOptions;
    // The colour goes in without its "#", which would otherwise begin the fragment and cut
    // `defaultView` off from the query: "#1A2B3C" becomes `color=1A2B3C`.
    return calendarFrameCode(`${this.calendarLink}?isEmbed=true&color=${this.digitsOf(color)}&defaultView=${defaultView}`);
  }

  protected get upcomingEventsLink(): string {
    const { allCalendarsSelected, selectedCals } = this.model;
    // The calendars "3" and "8" give `&cals=3,8`. When all are wanted, or none has been picked
    // yet, the term is left out, so both cases yield the same link.
    const chosen = !allCalendarsSelected && selectedCals.length ? `&cals=${selectedCals.join(',')}` : '';
    // `pnId` is always there and opens the query, which is why `upcomingEventsEmbed` can go on
    // with "&".
    return `${joinAddress(this.user.FullDomainName, 'events')}?pnId=${this.user.CurrentChurchServiceId}${chosen}`;
  }

  protected get upcomingEventsEmbed(): string {
    const { color, showLogo, showTitle } = this.model.upcomingEventsOptions;
    return calendarFrameCode(
      `${this.upcomingEventsLink}&isEmbed=true&logo=${showLogo}&color=${this.digitsOf(color)}&title=${showTitle}`,
    );
  }

  /** What is typed into the box may be no colour yet. */
  private digitsOf(color: string | null): string {
    // Takes exactly six hex digits, with or without "#": "#12ab3F" gives "12ab3F", while "#12a", a
    // colour's name or null gives the church's colour.
    return /^#?([0-9a-f]{6})$/i.exec(color ?? '')?.[1] ?? this.churchColor.replace('#', '');
  }
}
