import { environment } from '@app/core/settings/environment';

/**
 * The phone app prints nothing: its web view has no second window, so a sheet would take the program's place.
 * Whatever leads to paper alone is hidden there.
 */
export const canPrint = !environment.isNative;
