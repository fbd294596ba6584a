import type { AppInfo, AppState, URLOpenListenerEvent } from '@capacitor/app';
import type { ImageOptions } from '@capacitor/camera';
import type { HttpOptions, HttpResponse, PluginListenerHandle } from '@capacitor/core';
import type { Directory, WriteFileOptions } from '@capacitor/filesystem';
import type { ConnectionStatus } from '@capacitor/network';
import type { ActionPerformed, PushNotificationSchema, RegistrationError, Token } from '@capacitor/push-notifications';
import type { Style } from '@capacitor/status-bar';
import type { GenericResponse, RecordingData } from '@independo/capacitor-voice-recorder';
import { defer, from, Observable, switchMap } from 'rxjs';
import { appVersions } from '../settings/environment';
import { BackForwardSwipeWeb } from './back-forward-swipe-web';
import { base64Of } from './base64';
import { bridge } from './bridge';

/*
 * Thin asynchronous faces of the phone's plug-ins. Each plug-in's script loads on its first use,
 * and a plug-in never travels through a promise itself: it would answer `then` as a call to the phone.
 */

type Listening = Promise<PluginListenerHandle>;

export const App = {
  /** In a browser the program speaks for itself. */
  getInfo: async (): Promise<AppInfo> => {
    if (bridge.platform() === 'web') return { id: '', name: 'Verezezo', version: appVersions.app, build: '' };
    return (await import('@capacitor/app')).App.getInfo();
  },
  appStateChange: async (listener: (state: AppState) => void): Listening =>
    (await import('@capacitor/app')).App.addListener('appStateChange', listener),
  appUrlOpen: async (listener: (event: URLOpenListenerEvent) => void): Listening =>
    (await import('@capacitor/app')).App.addListener('appUrlOpen', listener),
  backButton: async (listener: () => void): Listening => (await import('@capacitor/app')).App.addListener('backButton', listener),
  exitApp: async () => (await import('@capacitor/app')).App.exitApp(),
};

export const Device = {
  getInfo: async () => (await import('@capacitor/device')).Device.getInfo(),
};

export const Utility = {
  get isIOS() {
    return bridge.platform() === 'ios';
  },
  get isAndroid() {
    return bridge.platform() === 'android';
  },
};

export const StatusBar = {
  /** The status bar of an iPhone has no colour of its own. */
  setBackgroundColor: async (color: string): Promise<void> => {
    if (!Utility.isIOS) await (await import('@capacitor/status-bar')).StatusBar.setBackgroundColor({ color });
  },
  setStyle: async (style: `${Style}` = 'DARK') =>
    (await import('@capacitor/status-bar')).StatusBar.setStyle({ style: style as Style }),
};

export const Toast = {
  show: async (options: { text: string; duration?: 'long' | 'short' }) => (await import('@capacitor/toast')).Toast.show(options),
};

export const Keyboard = {
  hide: async () => (await import('@capacitor/keyboard')).Keyboard.hide(),
};

export interface DevicePhoto {
  /** An address that the web view can load. */
  webPath?: string;
  /** The file extension, such as "jpeg". */
  format?: string;
  base64String?: string;
}

export const Camera = {
  /** Offers the camera and the phone's pictures, as the plug-in's newer methods don't; a person who cancels rejects the promise. */
  getPhoto: async (asBase64 = false, labels?: Partial<ImageOptions>): Promise<DevicePhoto> => {
    const { Camera: camera, CameraResultType: Type } = await import('@capacitor/camera');
    const { webPath, format } = await camera.getPhoto({ quality: 100, resultType: Type.Uri, ...labels });
    if (!asBase64) return { webPath };
    return { format, base64String: await base64Of(await (await fetch(webPath!)).blob()) };
  },
};

export const Filesystem = {
  /** The file's content as Base64 text. */
  readFilePath: async (path: string): Promise<{ data: string | Blob }> => {
    // The photo of a phone's contact comes as its own content.
    if (path.startsWith('data:')) return { data: path.split(',')[1] };
    return (await import('@capacitor/filesystem')).Filesystem.readFile({ path: Utility.isIOS ? `file://${path}` : path });
  },
  writeFile: async (options: WriteFileOptions) => (await import('@capacitor/filesystem')).Filesystem.writeFile(options),
  getUri: async (path: string, directory: Directory) =>
    (await import('@capacitor/filesystem')).Filesystem.getUri({ path, directory }),
  deleteFile: async (path: string, directory: Directory) =>
    (await import('@capacitor/filesystem')).Filesystem.deleteFile({ path, directory }),
  mkdir: async (path: string, directory: Directory, recursive = false) =>
    (await import('@capacitor/filesystem')).Filesystem.mkdir({ path, directory, recursive }),
};

export const Network = {
  networkStatusChange: async (listener: (status: ConnectionStatus) => void): Listening =>
    (await import('@capacitor/network')).Network.addListener('networkStatusChange', listener),
};

export const PushNotifications = {
  registrationError: async (listener: (error: RegistrationError) => void): Listening =>
    (await import('@capacitor/push-notifications')).PushNotifications.addListener('registrationError', listener),
  pushNotificationReceived: async (listener: (message: PushNotificationSchema) => void): Listening =>
    (await import('@capacitor/push-notifications')).PushNotifications.addListener('pushNotificationReceived', listener),
  pushNotificationActionPerformed: async (listener: (tap: ActionPerformed) => void): Listening =>
    (await import('@capacitor/push-notifications')).PushNotifications.addListener('pushNotificationActionPerformed', listener),
  registration: async (listener: (token: Token) => void): Listening =>
    (await import('@capacitor/push-notifications')).PushNotifications.addListener('registration', listener),
  requestPermission: async () => (await import('@capacitor/push-notifications')).PushNotifications.requestPermissions(),
  checkPermissions: async () => (await import('@capacitor/push-notifications')).PushNotifications.checkPermissions(),
  register: async () => (await import('@capacitor/push-notifications')).PushNotifications.register(),
  unregister: async () => (await import('@capacitor/push-notifications')).PushNotifications.unregister(),
};

export const Badge = {
  /** The number on the app's icon. Without the person's permission, or where icons have none, nothing happens. */
  setMobileNotificationBadge: async (count: number): Promise<void> => {
    try {
      const { Badge: badge } = await import('@capawesome/capacitor-badge');
      if ((await badge.checkPermissions()).display !== 'granted') return;
      await (count > 0 ? badge.set({ count }) : badge.clear());
    } catch {
      // The number is a convenience; the list of notifications has it too.
    }
  },
};

export const Http = {
  /** Asks through the phone, which isn't held by the browser's rules for other origins. */
  get: (options: Omit<HttpOptions, 'method'>): Observable<HttpResponse> =>
    defer(() => from(import('@capacitor/core'))).pipe(
      switchMap(({ CapacitorHttp }) => CapacitorHttp.request({ ...options, method: 'GET' })),
    ),
};

export const Browser = {
  /** Only web addresses open: they may come from a message or another app. */
  openUrlInAppBrowser: async (url: string): Promise<void> => {
    if (/^https?:/i.test(url)) await (await import('@capacitor/browser')).Browser.open({ url });
  },
};

export const Geolocation = {
  getCurrentPosition: async () => (await import('@capacitor/geolocation')).Geolocation.getCurrentPosition(),
  checkPermissions: async () => (await import('@capacitor/geolocation')).Geolocation.checkPermissions(),
};

/**
 * In browsers the plug-in records only where the microphone is allowed for good, and in Firefox most people allow it just this once.
 * When it can't learn that, it tries.
 */
async function withMicrophoneUnknown<T>(record: () => Promise<T>): Promise<T> {
  const { permissions } = navigator;
  if (!permissions) return record();
  permissions.query = (asked) =>
    (asked.name as string) === 'microphone' ? Promise.reject(new Error()) : Permissions.prototype.query.call(permissions, asked);
  return record().finally(() => Reflect.deleteProperty(permissions, 'query'));
}

export const VoiceRecorder = {
  isPluginAvailable: (): boolean => bridge.has('VoiceRecorder'),
  /** The plug-in's script for browsers comes with its first call. When that is lost, it isn't the microphone that fails. */
  load: async (): Promise<void> => {
    await VoiceRecorder.canDeviceVoiceRecord().catch((failure) => {
      if (failure instanceof TypeError) throw failure;
    });
  },
  canDeviceVoiceRecord: async (): Promise<GenericResponse> =>
    (await import('@independo/capacitor-voice-recorder')).VoiceRecorder.canDeviceVoiceRecord(),
  hasAudioRecordingPermission: async (): Promise<GenericResponse> =>
    (await import('@independo/capacitor-voice-recorder')).VoiceRecorder.hasAudioRecordingPermission(),
  requestAudioRecordingPermission: async (): Promise<GenericResponse> =>
    (await import('@independo/capacitor-voice-recorder')).VoiceRecorder.requestAudioRecordingPermission(),
  startRecording: async (): Promise<GenericResponse> => {
    const plugin = await import('@independo/capacitor-voice-recorder');
    return withMicrophoneUnknown(() => plugin.VoiceRecorder.startRecording());
  },
  stopRecording: async (): Promise<RecordingData> =>
    (await import('@independo/capacitor-voice-recorder')).VoiceRecorder.stopRecording(),
};

/** The swipe from the edge that goes back or forward; part of the iOS shell, and built into Android. */
export const BackForwardSwipe = {
  isPluginAvailable: (): boolean => bridge.has('BackForwardSwipe'),
  enable: async () =>
    (await import('@capacitor/core'))
      .registerPlugin<BackForwardSwipeWeb>('BackForwardSwipe', { web: () => new BackForwardSwipeWeb() })
      .enable(),
};
