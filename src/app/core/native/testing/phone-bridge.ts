/** What the played phone is and what it finds. */
export interface PhoneOptions {
  platform: 'ios' | 'android';
  /** The installed shell. */
  version?: string;
  packageName?: string;
  /** Newer files on the update server. `pause` slows their download down, in milliseconds a step; `fails` breaks it off. */
  update?: { bundleId: string; pause?: number; fails?: boolean };
  /** The shell's version in the app store. */
  storeVersion?: string;
  /** What the person doesn't allow. */
  refuses?: ('camera' | 'contacts')[];
  /** What plug-ins answer instead: `{ Contacts: { getContacts: { contacts: [] } } }`. A unit test also gives functions. */
  answers?: Record<string, Record<string, unknown>>;
}

/** The phone in the tester's hand, as `window.verezezoPhone`. */
export interface Phone {
  /** What the program asked of the phone, such as `Toast.show {"text":"Hello"}`. */
  readonly calls: string[];
  /** The contacts that the program saved, as the phone shows them. */
  readonly contacts: Record<string, any>[];
  /** What the person was offered to put into the calendar. */
  readonly events: string[];
  /** The QR code before the camera. */
  held?: string;
  /** The person closes the scanner and the share sheet without a choice. */
  dismisses?: boolean;
  back(): void;
  openUrl(url: string): void;
  /** The app was closed, and a link or a tapped message starts it. */
  startBy(plugin: 'App' | 'PushNotifications', event: string, data: unknown): void;
  connect(connected: boolean): void;
  /** Whether the program listens to an event of a plug-in. */
  isHeard(plugin: string, event: string): boolean;
  /** The app comes to the foreground. */
  activate(): void;
  /** Any other event of a plug-in. */
  emit(plugin: string, event: string, data: unknown): void;
}

/**
 * Plays an iPhone or an Android phone below the plug-ins, where the real shell stands, so that the program and
 * the plug-ins' own scripts run unchanged. A browser test installs it before the page of the phone build loads:
 * `await page.addInitScript(installPhone, { platform: 'ios' })`. It therefore uses nothing from outside itself.
 */
export function installPhone({
  platform,
  version = '9.0.0',
  packageName,
  update,
  storeVersion = version,
  refuses = [],
  answers = {},
}: PhoneOptions): Phone {
  type Answer = (options: any) => unknown;
  const page = window as any;
  const listeners = new Map<string, ((data: unknown) => void)[]>();
  const phone: Phone = {
    calls: [],
    contacts: [],
    events: [],
    back: () => phone.emit('App', 'backButton', { canGoBack: true }),
    openUrl: (url) => phone.emit('App', 'appUrlOpen', { url }),
    connect: (connected) => {
      phone.emit('Network', 'networkStatusChange', { connected, connectionType: connected ? 'wifi' : 'none' });
      page.dispatchEvent(new Event(connected ? 'online' : 'offline'));
    },
    activate: () => phone.emit('App', 'appStateChange', { isActive: true }),
    startBy: (...cause) => {
      stored.set('cause', JSON.stringify(cause));
      page.location.reload();
    },
    isHeard: (plugin, event) => listeners.has(`${plugin}.${event}`),
    emit: (plugin, event, data) => listeners.get(`${plugin}.${event}`)?.forEach((listener) => listener(data)),
  };

  /** Outlives a reload, as a phone's own storage does. */
  const stored = {
    get: (key: string) => sessionStorage.getItem(`phone.${key}`),
    set: (key: string, value: string) => sessionStorage.setItem(`phone.${key}`, value),
    remove: (key: string) => sessionStorage.removeItem(`phone.${key}`),
  };

  const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
  const refuse = (message: string, code?: string): never => {
    throw Object.assign(new Error(message), { code });
  };

  /** Files that haven't said that they work are taken back after some seconds, whatever is under way. */
  let isReady = false;
  const downloaded = () => (stored.get('downloaded') ?? '').split(',').filter(Boolean);
  const download: Answer = async ({ bundleId }) => {
    if (downloaded().includes(bundleId)) refuse('bundle already exists.');
    if (!isReady) refuse('The app went back to its former files.');
    for (const progress of [0.25, 0.5, 1]) {
      phone.emit('LiveUpdate', 'downloadBundleProgress', { bundleId, progress });
      await wait(update?.pause ?? 20);
      if (update?.fails) refuse('The connection broke off.');
    }
    stored.set('downloaded', [...downloaded(), bundleId].join());
  };

  /** An iPhone reads these options one by one, and gives up at the first that is missing. */
  const scannerOptions = {
    scanInstructions: 'string',
    scanButton: 'boolean',
    cameraDirection: 'number',
    scanOrientation: 'number',
    hint: 'number',
  };
  const scan: Answer = async (options) => {
    const isWhole = Object.entries(scannerOptions).every(([name, type]) => typeof options[name] === type);
    if (platform === 'ios' && !isWhole) refuse('Scanning parameters are invalid.', 'OS-PLUG-BARC-0008');
    if (refuses.includes('camera')) refuse("Couldn't scan because camera access wasn't provided.", 'OS-PLUG-BARC-0007');
    // A code that is held already is read as soon as the camera is there.
    do await wait(300);
    while (!phone.held && !phone.dismisses);
    if (phone.dismisses) refuse("Couldn't scan because the process was cancelled.", 'OS-PLUG-BARC-0006');
    return { ScanResult: phone.held, format: 0 };
  };

  const share: Answer = ({ text, url, files = [] }) => {
    if (text === undefined && url === undefined && !files.length) refuse('Must provide a URL or Message or files');
    if (url && !/^(https?|file):/.test(url)) refuse('Unsupported url');
    if (files.some((file: string) => !file.startsWith('file:'))) refuse('only file urls are supported');
    if (phone.dismisses) refuse('Share canceled');
    return { activityType: 'message' };
  };

  /** Android takes a missing value that is named for the word "null". */
  const shown = (value: any): any => {
    if (value === null) return platform === 'android' ? 'null' : undefined;
    if (Array.isArray(value)) return value.map(shown);
    return typeof value === 'object' ? Object.fromEntries(Object.entries(value).map(([key, one]) => [key, shown(one)])) : value;
  };
  const readsContacts = () => refuses.includes('contacts') && refuse('Permission is required to access contacts.');

  let mayWriteCalendar = false;
  const nothing: Answer = () => undefined;
  const granted: Answer = () => ({ receive: 'granted', display: 'granted', contacts: 'granted' });

  const plugins: Record<string, Record<string, Answer>> = {
    App: {
      getInfo: () => ({ id: packageName ?? `test.${platform}`, name: 'Verezezo', version, build: '1' }),
      exitApp: nothing,
    },
    Device: { getInfo: () => ({ platform, ...(platform === 'ios' && { iOSVersion: 16_07_10 }) }) },
    StatusBar: { setStyle: nothing, setBackgroundColor: nothing },
    Toast: { show: nothing },
    Keyboard: { hide: nothing },
    Network: { getStatus: () => ({ connected: true }) },
    Browser: { open: nothing },
    Badge: { checkPermissions: granted, set: nothing, clear: nothing },
    PushNotifications: { checkPermissions: granted, requestPermissions: granted, register: nothing, unregister: nothing },
    ScreenOrientation: { lock: nothing },
    BackForwardSwipe: { enable: nothing },
    Preferences: {
      get: ({ key }) => ({ value: stored.get(key) }),
      set: ({ key, value }) => stored.set(key, value),
      remove: ({ key }) => stored.remove(key),
      migrate: nothing,
      removeOld: nothing,
    },
    Filesystem: {
      writeFile: ({ path }) => ({ uri: `file:///documents/${path}` }),
      getUri: ({ path }) => ({ uri: `file:///documents/${path}` }),
      deleteFile: nothing,
    },
    Share: { share },
    EmailComposer: { hasAccount: () => ({ hasAccount: platform === 'android' }), open: nothing },
    CapacitorBarcodeScanner: { scanBarcode: scan },
    CapacitorCalendar: {
      requestWriteOnlyCalendarAccess: () => {
        if (platform === 'android') refuse('Missing the permission in AndroidManifest.xml');
        mayWriteCalendar = true;
        return { result: 'granted' };
      },
      // The editor of an older iPhone opens empty without the permission.
      createEventWithPrompt: ({ title }) => {
        if (platform === 'android' || mayWriteCalendar) phone.events.push(title);
        return { id: null };
      },
    },
    Contacts: {
      requestPermissions: () => ({ contacts: refuses.includes('contacts') ? 'denied' : 'granted' }),
      getContacts: () => readsContacts() || { contacts: phone.contacts },
      createContact: ({ contact }) => {
        readsContacts();
        const contactId = String(phone.contacts.length + 1);
        phone.contacts.push({ contactId, ...shown(contact) });
        return { contactId };
      },
    },
    CapacitorHttp: {
      request: ({ url }) => ({
        status: 200,
        data: url.includes('lookup') ? { results: [{ version: storeVersion }] } : `"${storeVersion}"`,
      }),
    },
    LiveUpdate: {
      // The proof of an ordinary bundle comes with its download.
      fetchLatestBundle: () =>
        update ? { bundleId: update.bundleId, downloadUrl: 'https://updates.test/files.zip' } : { bundleId: null },
      getCurrentBundle: () => ({ bundleId: stored.get('bundle') }),
      getBlockedBundles: () => ({ bundleIds: [] }),
      getDownloadedBundles: () => ({ bundleIds: downloaded() }),
      downloadBundle: download,
      setNextBundle: ({ bundleId }) => {
        if (!downloaded().includes(bundleId)) refuse('bundle not found.');
        stored.set('next', bundleId);
      },
      reload: () => {
        stored.set('bundle', stored.get('next') ?? '');
        page.location.reload();
      },
      ready: () => void (isReady = true),
      getChannel: () => ({ channel: stored.get('channel') }),
      setChannel: ({ channel }) => stored.set('channel', channel),
    },
  };

  for (const [plugin, results] of Object.entries(answers)) {
    plugins[plugin] = { ...plugins[plugin] };
    for (const [method, result] of Object.entries(results))
      plugins[plugin][method] = typeof result === 'function' ? (result as Answer) : () => result;
  }

  const listening = ['addListener', 'removeListener'].map((name) => ({ name, rtype: 'callback' }));
  // The plug-ins hold on to the first object, so a second phone takes the first one's place in it.
  page.Capacitor = Object.assign(page.Capacitor ?? {}, {
    PluginHeaders: Object.entries(plugins).map(([name, methods]) => ({
      name,
      methods: [...Object.keys(methods).map((method) => ({ name: method, rtype: 'promise' })), ...listening],
    })),
    getPlatform: () => platform,
    isPluginAvailable: (name: string) => name in plugins,
    nativePromise: async (plugin: string, method: string, options: unknown = {}) => {
      phone.calls.push(`${plugin}.${method} ${JSON.stringify(options)}`);
      return plugins[plugin][method](options);
    },
    nativeCallback: async (
      plugin: string,
      method: string,
      { eventName }: { eventName: string },
      listener: (data: unknown) => void,
    ) => {
      const key = `${plugin}.${eventName}`;
      if (method === 'addListener') listeners.set(key, [...(listeners.get(key) ?? []), listener]);
      else listeners.delete(key);
      // What started the app is kept for its first listener.
      const [causer, event, data] = JSON.parse(stored.get('cause') ?? '[]');
      if (key === `${causer}.${event}`) {
        stored.remove('cause');
        listener(data);
      }
      return key;
    },
  });
  // A web view has no second window: Android's takes the address itself, and an iPhone hands it to the browser.
  page.open = (address?: string) => {
    if (platform === 'ios') return null;
    if (address) page.location.href = address;
    return page;
  };
  page.androidBridge = platform === 'android' ? {} : undefined;
  page.webkit = platform === 'ios' ? { messageHandlers: { bridge: {} } } : undefined;

  // The shell is ready before the page is, so whoever waits for it is called at once.
  const addListener = document.addEventListener.bind(document);
  document.addEventListener = ((type: string, listener: any, options: any) => {
    if (type === 'deviceready') queueMicrotask(() => (listener.handleEvent ?? listener)(new Event(type)));
    else addListener(type, listener, options);
  }) as typeof document.addEventListener;

  return (page.verezezoPhone = phone);
}
