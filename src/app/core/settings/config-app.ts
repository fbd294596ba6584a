import { environment } from './environment';

/** What the page configuration script says of this deployment. */
export interface ConfigApp {
  isProduction: boolean;
  isLocal: boolean;
  environment: string;
}

/** In a browser on this machine the local service answers, with live data and places that no other service has. */
export const hasLocalService = (): boolean => configApp().isLocal && !environment.isNative;

export function configApp(): ConfigApp {
  return (globalThis as { configApp?: ConfigApp }).configApp ?? { isProduction: false, isLocal: true, environment: 'local' };
}
