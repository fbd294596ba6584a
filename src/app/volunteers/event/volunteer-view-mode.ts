/**
 * The views of the dialog, of which one is shown at a time.
 */
export type VolunteerViewMode = 'loading' | 'setUpButton' | 'setUpView' | 'scheduleRoles' | 'sheet' | 'reminders';
