import { DOCUMENT, inject, Injectable } from '@angular/core';
import { catchError, defaultIfEmpty, filter, fromEvent, map, Observable, of, tap } from 'rxjs';
import { AccountService } from '../api/account.service';
import { QueryStrings } from '../constants/addresses';
import { quietly } from '../data/failures';
import { isAccepted } from '../data/json-action-result';
import { Browser, Utility } from '../native/device-groups';
import { Globals } from '../state/globals';
import { joinAddress } from '../utilities/join-address';
import { LocationUtility } from './location.utility';

/** What a page can't do in the phone app, the same page on the church's website does. */
@Injectable({ providedIn: 'root' })
export class WebsiteHandOff {
  private readonly account = inject(AccountService);
  private readonly globals = inject(Globals);
  private readonly document = inject(DOCUMENT);
  private readonly location = inject(LocationUtility);

  /** Emits each time the person is in the app again. */
  readonly cameBack = fromEvent(this.document, 'visibilitychange').pipe(
    filter(() => this.document.visibilityState === 'visible'),
  );

  /** Opens the page beside the app, with a token for one use; without one the page asks to sign in. */
  open(query: Record<string, string> = {}, isLoggedIn = true): Observable<unknown> {
    const token = this.account.getSingleTimeToken().pipe(
      quietly(),
      map((answer) => (isAccepted(answer) ? answer.ResultData : '')),
      catchError(() => of('')),
      defaultIfEmpty(''),
    );
    return (isLoggedIn ? token : of('')).pipe(tap((given) => this.show(query, given)));
  }

  private show(query: Record<string, string>, token: string): void {
    const site = (this.globals.currentUserSettingsVm ?? this.globals.ApplicationSettings)?.FullDomainName ?? '';
    const all = new URLSearchParams({ ...query, ...(token && { [QueryStrings.singleTimeToken]: token }) }).toString();
    const address = joinAddress(site, this.location.pathname) + (all && `?${all}`);
    if (Utility.isAndroid) void Browser.openUrlInAppBrowser(address);
    else this.location.href = address;
  }
}
