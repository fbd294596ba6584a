import { inject, Injectable } from '@angular/core';
import { Storages } from '../constants/storage-keys';
import { LocalStoreManager } from '../storage/local-store-manager';

const { userMemberAccessStatus, userManagerAccessStatus } = Storages;
const BOTH = [userMemberAccessStatus, userManagerAccessStatus] as const;
type View = (typeof BOTH)[number];

const ofTab = (view: View) => `${view}OfTab`;

/** The view that this tab shows: the staff's, a member's or a manager's. A new tab begins with the one that was chosen last. */
@Injectable({ providedIn: 'root' })
export class ShownView {
  private readonly store = inject(LocalStoreManager);

  is(view: View): boolean {
    return !!(this.store.sessionStorage.get<boolean>(ofTab(view)) ?? this.store.getData<boolean>(view));
  }

  choose(view: View, isOn: boolean): void {
    this.store.setPermanentData(view, isOn);
    this.store.sessionStorage.set(ofTab(view), isOn);
  }

  /** What another tab chooses from now on is no longer this one's business. */
  keep(isMemberView: boolean): void {
    this.store.sessionStorage.set(ofTab(userMemberAccessStatus), isMemberView);
    this.store.sessionStorage.set(ofTab(userManagerAccessStatus), this.is(userManagerAccessStatus));
  }

  forget(): void {
    for (const view of BOTH) {
      this.store.localStorage.remove(view);
      this.store.sessionStorage.remove(ofTab(view));
    }
  }
}
