/**
 * Everything that differs from one deployment to the next. An empty key switches its feature off.
 * The page may lay its own values over these before the program starts (`window.verezezoSettings`).
 */
export interface Settings {
  hosts: {
    /** The hosts that belong to the service: a redirect that carries a code goes nowhere else. */
    productionDomain: string;
    developmentDomain: string;
    /** Domains of single churches that their pages are open on, too, as "gracechurch.org". */
    churchDomains: readonly string[];
    /** Hosts for tests: no session is recorded there. */
    stage: string;
    development: string;
    productionApi: string;
    /** Empty: the page's own origin followed by `/api/`. */
    developmentApi: string;
    /** Where the stored files lie, for visitors; whoever is signed in hears it from the service. */
    files: string;
  };
  keys: {
    /** The address that takes the reports. */
    errorReporting: string;
    sessionRecorder: string;
    tagAnalytics: string;
    monitoringAgent: string;
    supportChat: string;
  };
  /** The project at the provider of push messages and the realtime database. Without one, the service's event streams stand in. */
  pushProject: {
    apiKey: string;
    authDomain: string;
    /** Switches the provider's realtime database on. */
    databaseURL: string;
    projectId: string;
    storageBucket: string;
    /** Switches the provider's push messages on. */
    messagingSenderId: string;
    appId: string;
    measurementId: string;
    /** The project's public key for web push; the provider's own unless named. */
    vapidKey: string;
  };
  /** The card provider's script; the local service names its played one. */
  stripeScriptUrl: string;
  /** The script of the maps that a church has its own key for; the local service names its played one. */
  googleMapsUrl: string;
  tagAnalyticsUrl: string;
  supportChatUrl: string;
  monitoringAgentUrl: string;
  /** For a deployment with map pictures of its own; otherwise each church's key counts. */
  maps: {
    tiles: string;
    attribution: string;
    /** Finds an address; the text to find completes it. Answers a JSON list of places with `display_name`, `lat` and `lon`. */
    geocoder: string;
    /** The site that shows a position to a person. */
    site: string;
  };
  /** The origins of the outside players that media cards embed. */
  media: { youTube: string; vimeo: string; dailymotion: string; soundCloud: string; soundCloudPlayer: string };
  /** Tenant names for each feature flag that only some churches have. */
  tenants: Record<string, readonly string[]>;
  /** Sites that may drive the guest page through messages, as "https://www.example.org". */
  allowedMessageOrigins: readonly string[];
  /** Package names of the service's own phone app. */
  packageNames: { android: string; ios: string };
  storeLinks: { android: string; ios: string };
  /** Addresses that an app's package name completes: its store page, and the store's answer about it. */
  storeLookups: { playStore: string; appStore: string };
  /** In a test build of the phone app: the password that changes between the channels of its files. */
  channelSwitchPassword: string;
  support: { phoneNumbers: { insideEgypt: string; outsideEgypt: string }; email: string };
  links: Links;
  /** Its administrators are never shown around. */
  churchServiceWithoutTour: string;
  /** The ids of the church services that read envelope numbers with a scanner. */
  churchServicesWithEnvelopeScanner: readonly string[];
}

/** The product's own pages elsewhere on the web. */
export interface Links {
  home: string;
  termsOfService: string;
  privacyPolicy: string;
  helpCenter: string;
  helpCenterArabic: string;
  /** The help article on an event's managers. */
  eventManagersHelp: string;
  /** Where a church asks the support for help. */
  supportRequest: string;
  feedback: string;
  feedbackArabic: string;
  usersGroup: string;
  usersGroupArabic: string;
  releaseNotes: string;
  updatesArabic: string;
  memberAccessArticle: string;
  memberDirectoryArticle: string;
  eventManagersArticle: string;
  settingsArticle: string;
  memberFieldsArticle: string;
  importArticle: string;
  rolesArticle: string;
  /** Where a happy user writes about the product. */
  newReview: string;
}

const defaults: Settings = {
  hosts: {
    productionDomain: 'verezezo.app',
    developmentDomain: 'verezezo.test',
    churchDomains: [],
    stage: 'stage.verezezo.app',
    development: 'dev.verezezo.app',
    productionApi: 'https://api.verezezo.app/',
    developmentApi: '',
    files: '',
  },
  keys: { errorReporting: '', sessionRecorder: '', tagAnalytics: '', monitoringAgent: '', supportChat: '' },
  pushProject: {
    apiKey: '',
    authDomain: '',
    databaseURL: '',
    projectId: '',
    storageBucket: '',
    messagingSenderId: '',
    appId: '',
    measurementId: '',
    vapidKey: '',
  },
  stripeScriptUrl: 'https://js.stripe.com/v3/',
  googleMapsUrl: 'https://maps.googleapis.com/maps/api/js',
  tagAnalyticsUrl: '',
  supportChatUrl: '',
  monitoringAgentUrl: '',
  maps: { tiles: '', attribution: '', geocoder: '', site: 'https://www.google.com/maps' },
  media: {
    youTube: 'https://www.youtube.com',
    vimeo: 'https://player.vimeo.com',
    dailymotion: 'https://www.dailymotion.com',
    soundCloud: 'https://soundcloud.com',
    soundCloudPlayer: 'https://w.soundcloud.com',
  },
  tenants: {},
  allowedMessageOrigins: [],
  packageNames: { android: 'vizuravoz.verezezo.mobile', ios: 'com.vizuravoz.verezezo' },
  storeLinks: { android: '', ios: '' },
  storeLookups: {
    playStore: 'https://play.google.com/store/apps/details?id=',
    appStore: 'https://itunes.apple.com/lookup?bundleId=',
  },
  channelSwitchPassword: '',
  support: { phoneNumbers: { insideEgypt: '', outsideEgypt: '' }, email: '' },
  churchServiceWithoutTour: '',
  churchServicesWithEnvelopeScanner: [],
  links: {
    home: '',
    termsOfService: '',
    privacyPolicy: '',
    helpCenter: '',
    helpCenterArabic: '',
    eventManagersHelp: '',
    supportRequest: '',
    feedback: '',
    feedbackArabic: '',
    usersGroup: '',
    usersGroupArabic: '',
    releaseNotes: '',
    updatesArabic: '',
    memberAccessArticle: '',
    memberDirectoryArticle: '',
    eventManagersArticle: '',
    settingsArticle: '',
    memberFieldsArticle: '',
    importArticle: '',
    rolesArticle: '',
    newReview: '',
  },
};

const ofPage = (globalThis as { verezezoSettings?: Record<string, unknown> }).verezezoSettings ?? {};

/** A page that names one host or key keeps the others. */
function withPageValue([name, value]: [string, unknown]): [string, unknown] {
  const own = ofPage[name];
  return [
    name,
    typeof value === 'object' && !Array.isArray(value) ? { ...value, ...(own as object | undefined) } : (own ?? value),
  ];
}

export const settings = Object.fromEntries(Object.entries(defaults).map(withPageValue)) as unknown as Settings;
