import { inject, Injectable } from '@angular/core';
import { ErrorReporter } from '../reporting/error-reporter';
import { WINDOW } from '../settings/window';
import { Globals } from '../state/globals';
import { TranslateService } from '../translate/translate.service';
import * as groups from './device-groups';
import { NativeBarcodeScanner } from './native-barcode-scanner';
import { NativeCalendar } from './native-calendar';
import { NativeContact } from './native-contact';
import { NativeScreenOrientation } from './native-screen-orientation';
import { NativeSocial } from './native-social';

/**
 * The program's one road to the phone. The static groups work everywhere and need no injection;
 * an instance exists in the phone build only, so it is injected as optional.
 */
@Injectable()
export class NativeApi {
  static readonly App = groups.App;
  static readonly Device = groups.Device;
  static readonly Utility = groups.Utility;
  static readonly StatusBar = groups.StatusBar;
  static readonly Toast = groups.Toast;
  static readonly Keyboard = groups.Keyboard;
  static readonly Camera = groups.Camera;
  static readonly Filesystem = groups.Filesystem;
  static readonly Network = groups.Network;
  static readonly PushNotifications = groups.PushNotifications;
  static readonly Badge = groups.Badge;
  static readonly Http = groups.Http;
  static readonly Browser = groups.Browser;
  static readonly Geolocation = groups.Geolocation;
  static readonly VoiceRecorder = groups.VoiceRecorder;
  static readonly BackForwardSwipe = groups.BackForwardSwipe;

  private readonly globals = inject(Globals);
  private readonly reporter = inject(ErrorReporter);
  private readonly translate = inject(TranslateService);
  private readonly settings = () => this.globals.currentUserSettingsVm;

  private readonly report = (error: unknown) => this.reporter.report(error);

  readonly contact = new NativeContact(this.settings, this.report);
  readonly calendar = new NativeCalendar(this.settings);
  readonly social = new NativeSocial();
  readonly barcodeScanner = new NativeBarcodeScanner(() => this.tell('qrScanner.noCameraOnPhone'), this.report);
  readonly screenOrientation = new NativeScreenOrientation(inject(WINDOW));

  private tell(textKey: string): void {
    void groups.Toast.show({ text: this.translate.instant(textKey), duration: 'long' });
  }
}
