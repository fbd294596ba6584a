/**
 * Everything that differs from one deployment to the next. An empty key switches its feature off.
 * The page may lay its own values over these before the program starts (`window.verezezoSettings`).
 */
export interface Settings {
  hosts: {
    /** The hosts that belong to the service: a redirect that carries a code goes nowhere else. */
    productionDomain: string;
    developmentDomain: string;
    productionApi: string;
    /** Empty: the page's own origin followed by `/api/`. */
    developmentApi: string;
  };
  keys: {
    errorReporting: string;
    sessionRecorder: string;
    tagAnalytics: string;
    monitoringAgent: string;
    supportChat: string;
  };
  supportChatUrl: string;
  monitoringAgentUrl: string;
  maps: { tiles: string; attribution: string };
  /** Tenant names for each feature flag that only some churches have. */
  tenants: Record<string, readonly string[]>;
  /** Package names of the service's own phone app. */
  packageNames: { android: string; ios: string };
  storeLinks: { android: string; ios: string };
}

const defaults: Settings = {
  hosts: {
    productionDomain: 'verezezo.app',
    developmentDomain: 'verezezo.test',
    productionApi: 'https://api.verezezo.app/',
    developmentApi: '',
  },
  keys: { errorReporting: '', sessionRecorder: '', tagAnalytics: '', monitoringAgent: '', supportChat: '' },
  supportChatUrl: '',
  monitoringAgentUrl: '',
  maps: { tiles: '', attribution: '' },
  tenants: {},
  packageNames: { android: 'app.verezezo', ios: 'app.verezezo' },
  storeLinks: { android: '', ios: '' },
};

const ofPage = (globalThis as { verezezoSettings?: Partial<Settings> }).verezezoSettings;

export const settings: Settings = { ...defaults, ...ofPage };
