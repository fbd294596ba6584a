/** What the page configuration script says of this deployment. */
export interface ConfigApp {
  isProduction: boolean;
  isLocal: boolean;
  environment: string;
}

export function configApp(): ConfigApp {
  return (globalThis as { configApp?: ConfigApp }).configApp ?? { isProduction: false, isLocal: true, environment: 'local' };
}
