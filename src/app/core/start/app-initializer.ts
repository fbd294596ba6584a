import { DOCUMENT, inject, Injectable } from '@angular/core';
import {
  catchError,
  concat,
  defaultIfEmpty,
  defer,
  first,
  from,
  fromEvent,
  map,
  Observable,
  of,
  switchMap,
  tap,
  timeout,
} from 'rxjs';
import { AuthService } from '../auth/auth.service';
import { UserStateVm } from '../auth/user-state-vm';
import { Storages } from '../constants/storage-keys';
import { quietly } from '../data/failures';
import { LocationUtility } from '../navigation/location.utility';
import { environment } from '../settings/environment';
import { LocalStoreManager } from '../storage/local-store-manager';
import { LanguageSwitcherResolver } from '../translate/language-switcher.resolver';
import { TranslateService } from '../translate/translate.service';
import { applyAppColor } from '../utilities/theme-color';
import { BrandedAppService } from './branded-app.service';

/** A shell that says nothing by then has no more to say. */
const DEVICE_LIMIT = 3_000;
/** A first visit doesn't wait longer for the church's language and colour. */
const USER_STATE_LIMIT = 10_000;

/** What must be settled before the first screen: the phone app's church, the language and the colour. */
@Injectable({ providedIn: 'root' })
export class AppInitializer {
  private readonly brandedApp = inject(BrandedAppService);
  private readonly store = inject(LocalStoreManager);
  private readonly auth = inject(AuthService);
  private readonly translate = inject(TranslateService);
  private readonly languages = inject(LanguageSwitcherResolver);
  private readonly document = inject(DOCUMENT);

  /** Completes when the first screen can be shown. */
  init(): Observable<void> {
    if (environment.isNative) return this.brandedApp.mobileSync().pipe(switchMap(() => this.appSettings()));
    this.brandedApp.applyLoading();
    return this.appSettings();
  }

  appSettings(): Observable<void> {
    return this.deviceReady().pipe(
      switchMap(() => this.getAppSettingsByLanguage()),
      switchMap((state) => this.appColor(state?.ApplicationSettings?.Color)),
    );
  }

  /** Only a first visit asks the server, for the church's language: its answer is handed on. */
  getAppSettingsByLanguage(): Observable<UserStateVm | null | undefined> {
    return from(this.storedLanguage()).pipe(
      switchMap((language) => (language ? of(null) : this.firstUserState())),
      switchMap((state) => concat(this.initLanguage(state?.ApplicationSettings?.Language), of(state))),
      // Without an answer the language is only for now.
      tap((state) => state === undefined && void this.store.forgetLanguage()),
    );
  }

  initLanguage(languageId = 0): Observable<never> {
    return this.languages.init(this.translate.getLanguageOptions(languageId));
  }

  /** The colour never keeps the program from starting. */
  appColor(color?: string | null): Observable<void> {
    return defer(() => of(color || this.store.getData(Storages.brandedColorKey))).pipe(
      tap((known) => known && applyAppColor(known, this.document)),
      catchError(() => of(null)),
      map(() => undefined),
    );
  }

  private deviceReady(): Observable<unknown> {
    if (!environment.isNative) return of(null);
    return fromEvent(this.document, 'deviceready').pipe(first(), timeout({ first: DEVICE_LIMIT, with: () => of(null) }));
  }

  private async storedLanguage(): Promise<string | null> {
    const language = await this.store.getLanguageAsync();
    if (language) this.store.setLanguage(language);
    return this.store.getLanguage();
  }

  /** Asked as the first page's guard will ask, so that the two share the answer. */
  private firstUserState(): Observable<UserStateVm | undefined> {
    const { pathname, serviceIdFromCurrentLocation } = new LocationUtility();
    return this.auth.getUserStateVm(pathname, serviceIdFromCurrentLocation).pipe(
      // The first page asks again, and deals with a failure.
      quietly(),
      timeout({ first: USER_STATE_LIMIT }),
      // A busy service answers without a state.
      map((state) => state ?? undefined),
      catchError(() => of(undefined)),
      defaultIfEmpty(undefined),
    );
  }
}
