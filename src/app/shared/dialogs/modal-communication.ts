import { DOCUMENT, inject, Injectable, Injector } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { OccurrenceUpdate } from '../event-card/occurrence';
import { loadedDialogs } from './loaded-dialogs';
import { MemberChangeEvent } from './member-change-event';

export * from './member-change-event';

/** Each kind of change: the method that announces it and the stream on which lists hear of it. */
const CHANGES = {
  announceMembersChanged: 'membersChangeAnnounced$',
  announceMemberHomeChurchChanged: 'memberHomeChurchChangedAnnounced$',
  announceEventChanged: 'eventChangeAnnounced$',
  announceEventUpdated: 'eventUpdatedAnnounced$',
  announceEventInstancesUpdated: 'eventInstancesUpdatedAnnounced$',
  announceEventInstancesUpdatedFromDashboard: 'eventInstancesUpdatedFromDashboardAnnounced$',
  announceGroupsChanged: 'groupsChangeAnnounced$',
  announceMinistriesChanged: 'ministriesChangeAnnounced$',
  announceFollowUpChanged: 'followUpChangeAnnounced$',
  announceFollowUpActionChanged: 'followUpActionChangeAnnounced$',
  announceSmsChanged: 'smsChangeAnnounced$',
  announceFormChanged: 'formChangedAnnounced$',
  announceSubmissionChanged: 'submissionChangedAnnounced$',
  announceFundsChanged: 'fundsChangedAnnounced$',
  announceContributionsChanged: 'contributionsChangedAnnounced$',
  announcerefreshContributionsPageLists: 'refreshContributionsPageListsAnnounced$',
  announcerefreshWaitingList: 'refreshWaitingListAnnounced$',
  announceUserRolesChanged: 'userRolesChangedAnnounced$',
  announceUsersChanged: 'usersChangedAnnounced$',
  announceEventAttendance: 'eventAttendanceAnnounced$',
  announceAddedNonParticipantsAttendance: 'addedNonParticipantsAttendanceAnnounced$',
  announceElectionsChanged: 'electionsChangedAnnounced$',
  announceRefreshBlogCategories: 'blogCategoriesChangedAnnounced$',
} as const;

/**
 * What travels with a change; a kind that isn't listed is a bare signal. Where the record is a feature's own, which
 * `shared` can't import, the feature names it in its folder:
 * `declare module '@app/shared/dialogs/modal-communication' { interface FeatureRecords { followUpAction: FollowUpAction } }`
 */
interface Payloads {
  announceMembersChanged: MemberChangeEvent;
  /** The saved event or the server's answer. */
  announceEventUpdated: FeatureRecord<'savedEvent'>;
  announceEventInstancesUpdated: OccurrenceUpdate | null | undefined;
  announceEventInstancesUpdatedFromDashboard: OccurrenceUpdate | null | undefined;
  announceFollowUpActionChanged: FeatureRecord<'followUpAction'>[];
  /** The user's remaining roles. */
  announceUsersChanged: FeatureRecord<'userRole'>[] | void;
  announceEventAttendance: { result: JsonActionResult; attendances: FeatureRecord<'attendance'>[] };
  announceAddedNonParticipantsAttendance: JsonActionResult;
  /** The change kind is the elections' own. */
  announceElectionsChanged: {
    action: number | string;
    updatedElections?: FeatureRecord<'election'>;
    electionId?: number;
    status?: number;
  };
}

// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the features
export interface FeatureRecords {}

/** `unknown` until the feature has named its record. */
export type FeatureRecord<Name extends string> = Name extends keyof FeatureRecords ? FeatureRecords[Name] : unknown;

type Announcer = keyof typeof CHANGES;
type PayloadOf<Name extends Announcer> = Name extends keyof Payloads ? Payloads[Name] : void;
type Announcers = {
  [Name in Announcer]: (...payload: undefined extends PayloadOf<Name> ? [PayloadOf<Name>?] : [PayloadOf<Name>]) => void;
};
type ChangeStreams = { readonly [Name in Announcer as (typeof CHANGES)[Name]]: Observable<PayloadOf<Name>> };

const ChangeAnnouncers = class {
  constructor() {
    for (const [announcer, stream] of Object.entries(CHANGES)) {
      const subject = new Subject<unknown>();
      Object.assign(this, { [stream]: subject.asObservable(), [announcer]: (payload: unknown) => subject.next(payload) });
    }
  }
} as new () => Announcers & ChangeStreams;

/**
 * Where a dialog tells the pages behind it what it changed, and where dialogs are told to close.
 * The streams don't replay: a page that opens later loads its data itself.
 */
@Injectable({ providedIn: 'root' })
export class ModalCommunication extends ChangeAnnouncers {
  /** Family members that the person editor holds until they are saved; each has a `CustomId`. */
  notSavedMembers: FeatureRecord<'person'>[] | null = null;

  private readonly injector = inject(Injector);
  private readonly document = inject(DOCUMENT);
  private readonly modalClose = new Subject<{ clearLocation: boolean }>();
  private readonly modalClosingFinished = new Subject<string>();
  private readonly submissionProfileUpdated = new Subject<{ isAllFieldsUpdated: boolean }>();

  readonly modalCloseAnnounced$ = this.modalClose.asObservable();
  readonly modalClosingFinishedAnnounced$ = this.modalClosingFinished.asObservable();
  readonly submissionProfileUpdated$ = this.submissionProfileUpdated.asObservable();

  announceSubmissionProfileUpdated(isAllFieldsUpdated: boolean): void {
    this.submissionProfileUpdated.next({ isAllFieldsUpdated });
  }

  clearTempMembers(): void {
    this.notSavedMembers = null;
  }

  /** Every open routed dialog closes; with `clearLocation` it also leaves the address. */
  closeModalDialog(clearLocation = false): void {
    this.modalClose.next({ clearLocation });
  }

  /** A routed dialog has closed and, where it clears the address, has left it. */
  announceModalDialogClosed(): void {
    this.modalClosingFinished.next(new Date().toLocaleString());
  }

  /**
   * Closes all dialogs if one is open that counts: a routed one, or without `routedOnly` any that wears
   * the dialog frame. Says whether there was one.
   */
  checkIfModalOpenedAndCloseIt(routedOnly = false, clearLocation = false): boolean {
    if (!this.document.querySelector(routedOnly ? 'modal-dialog' : 'pn-modalTemplate')) return false;
    this.closeModalDialog(clearLocation);
    if (loadedDialogs.kit) this.injector.get(loadedDialogs.kit).closeAll();
    return true;
  }
}
