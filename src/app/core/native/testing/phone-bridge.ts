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
  /** What further plug-ins answer: `{ Contacts: { getContacts: { contacts: [] } } }`. */
  answers?: Record<string, Record<string, unknown>>;
}

/** The phone in the tester's hand, as `window.verezezoPhone`. */
export interface Phone {
  /** What the program asked of the phone, such as `Toast.show {"text":"Hello"}`. */
  readonly calls: string[];
  back(): void;
  openUrl(url: string): void;
  connect(connected: boolean): void;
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
  answers = {},
}: PhoneOptions): Phone {
  type Answer = (options: any) => unknown;
  const page = window as any;
  const listeners = new Map<string, ((data: unknown) => void)[]>();
  const phone: Phone = {
    calls: [],
    back: () => phone.emit('App', 'backButton', { canGoBack: true }),
    openUrl: (url) => phone.emit('App', 'appUrlOpen', { url }),
    connect: (connected) => {
      phone.emit('Network', 'networkStatusChange', { connected, connectionType: connected ? 'wifi' : 'none' });
      page.dispatchEvent(new Event(connected ? 'online' : 'offline'));
    },
    activate: () => phone.emit('App', 'appStateChange', { isActive: true }),
    emit: (plugin, event, data) => listeners.get(`${plugin}.${event}`)?.forEach((listener) => listener(data)),
  };

  /** Outlives a reload, as a phone's own storage does. */
  const stored = {
    get: (key: string) => sessionStorage.getItem(`phone.${key}`),
    set: (key: string, value: string) => sessionStorage.setItem(`phone.${key}`, value),
    remove: (key: string) => sessionStorage.removeItem(`phone.${key}`),
  };

  const download = async () => {
    for (const progress of [0.25, 0.5, 1]) {
      phone.emit('LiveUpdate', 'downloadBundleProgress', { bundleId: update?.bundleId, progress });
      await new Promise((resolve) => setTimeout(resolve, update?.pause ?? 20));
      if (update?.fails) throw new Error('The connection broke off.');
    }
  };
  const nothing: Answer = () => undefined;
  const granted: Answer = () => ({ receive: 'granted', display: 'granted', contacts: 'granted' });

  const plugins: Record<string, Record<string, Answer>> = {
    App: {
      getInfo: () => ({ id: packageName ?? `test.${platform}`, name: 'Verezezo', version, build: '1' }),
      exitApp: nothing,
    },
    Device: { getInfo: () => ({ platform }) },
    StatusBar: { setStyle: nothing, setBackgroundColor: nothing },
    Toast: { show: nothing },
    Keyboard: { hide: nothing },
    Network: { getStatus: () => ({ connected: true }) },
    Browser: { open: nothing },
    Badge: { checkPermissions: granted, set: nothing, clear: nothing },
    PushNotifications: { checkPermissions: granted, requestPermissions: granted, register: nothing },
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
    Share: { share: () => ({ activityType: 'message' }) },
    CapacitorHttp: {
      request: ({ url }) => ({
        status: 200,
        data: url.includes('lookup') ? { results: [{ version: storeVersion }] } : `"${storeVersion}"`,
      }),
    },
    LiveUpdate: {
      fetchLatestBundle: () =>
        update
          ? { bundleId: update.bundleId, downloadUrl: 'https://updates.test/files.zip', checksum: 'ab' }
          : { bundleId: null },
      getCurrentBundle: () => ({ bundleId: stored.get('bundle') }),
      getBlockedBundles: () => ({ bundleIds: [] }),
      getDownloadedBundles: () => ({ bundleIds: [] }),
      downloadBundle: download,
      setNextBundle: ({ bundleId }) => stored.set('bundle', bundleId),
      reload: () => page.location.reload(),
      ready: nothing,
      getChannel: () => ({ channel: stored.get('channel') }),
      setChannel: ({ channel }) => stored.set('channel', channel),
    },
  };

  for (const [plugin, results] of Object.entries(answers)) {
    plugins[plugin] = { ...plugins[plugin] };
    for (const [method, result] of Object.entries(results)) plugins[plugin][method] = () => result;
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
      return key;
    },
  });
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
