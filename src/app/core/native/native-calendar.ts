import type { CurrentUserSettings } from '../state/user-settings';
import { combineDateAndTime } from '../utilities/date.utility';
import { Device } from './device-groups';
import { isShellNewerThan } from './shell-version';

export interface CalendarEvent {
  Name: string;
  Date: string;
  StartTimeString: string;
  EndDate: string;
  EndTimeString: string;
}

/** From then on an iPhone's editor needs no permission. */
const EDITOR_IS_FREE = 17_00_00;

/** The phone's calendar. */
export class NativeCalendar {
  constructor(private readonly settings: () => Pick<CurrentUserSettings, 'CityName'> | null | undefined) {}

  /** Opens the phone's own editor with the event filled in; whether the person saves it is theirs. */
  async addToCalendar(event: CalendarEvent): Promise<void> {
    try {
      const { CapacitorCalendar } = await import('@ebarooni/capacitor-calendar');
      const { iOSVersion = EDITOR_IS_FREE } = await Device.getInfo();
      if (iOSVersion < EDITOR_IS_FREE) await CapacitorCalendar.requestWriteOnlyCalendarAccess();
      await CapacitorCalendar.createEventWithPrompt({
        title: event.Name,
        location: this.settings()?.CityName ?? '',
        description: '',
        startDate: combineDateAndTime(event.Date, event.StartTimeString).getTime(),
        endDate: combineDateAndTime(event.EndDate, event.EndTimeString).getTime(),
      });
    } catch {
      // The person closed the editor or keeps the calendar to themselves.
    }
  }

  isCalendarPluginAvailable(): Promise<boolean> {
    return isShellNewerThan({ ios: '5.4.9', android: '5.4.9' });
  }
}
