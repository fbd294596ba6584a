import { inject, Injectable, Injector } from '@angular/core';
import { firstValueFrom, Subscription, take } from 'rxjs';
import { memberDashboardUrl } from '@app/core/base/base-component';
import { SmartFollowUpStorages } from '@app/core/constants/storage-keys';
import { MobileService } from '@app/core/native/mobile.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { isWriting } from '@app/core/prompts/free-moment';
import { Globals } from '@app/core/state/globals';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import type { OpenDashboard } from '@app/member-dashboard';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { EventEmitterService } from '@app/shared/event-emitter/event-emitter.service';
import { ManageFollowUpModalService } from '../dialog/manage-follow-up-modal.service';
import { FollowUpService } from '../follow-up.service';
import type { FollowUpType } from '../records/follow-up-records';
import type { OfferAnswer, SmartFollowUpData } from './smart-follow-up-data';

const { smartFollowUpObj, dismissSmartFollowUpTypes } = SmartFollowUpStorages;

/** The person who was called or written to. */
export interface ReachedMember {
  Id: number;
  FullName: string;
  PhotoPath: string | null;
}

/** Remembers whom the user called or wrote to outside the program, to offer a follow-up when they come back. */
@Injectable({ providedIn: 'root' })
export class SmartFollowUpDialogService {
  private readonly localStorage = inject(LocalStorageWrapper);
  private readonly injector = inject(Injector);
  private readonly session = inject(Globals);
  private readonly permissions = inject(PermissionService);
  private readonly dashboards = inject(EventEmitterService).listeners.memberDashboard;
  private lastDashboard?: OpenDashboard;
  private awaitedDashboard?: Subscription;
  /** From the question to the service until the offer is answered: focus and foreground often come together. */
  private isOffering = false;

  constructor() {
    this.dashboards.opened$.subscribe((dashboard) => (this.lastDashboard = dashboard));
    inject(MobileService, { optional: true })?.appStateChanged.subscribe(() => this.checkSmartFollowUp());
  }

  private get currentUser(): string {
    const user = this.session.currentUserSettingsVm;
    return user ? `${user.CurrentMembeId}@${user.Menu?.ChurchServiceId}` : '';
  }

  private get dismissedTypes(): FollowUpType[] {
    return this.localStorage.get<FollowUpType[]>(dismissSmartFollowUpTypes) ?? [];
  }

  setSmartFollowUp({ Id, FullName, PhotoPath }: ReachedMember, followUpType: FollowUpType): void {
    const contact: SmartFollowUpData = {
      memberId: Id,
      fullName: FullName,
      photoPath: PhotoPath,
      date: new Date().toISOString(),
      followUpType,
      madeBy: this.currentUser,
    };
    this.localStorage.set(smartFollowUpObj, contact);
  }

  /** Called when the signed-in pages start and when the user is back. */
  checkSmartFollowUp(): void {
    const contact = this.localStorage.get<SmartFollowUpData>(smartFollowUpObj);
    if (!contact || this.isOffering || !this.currentUser) return;
    if (contact.madeBy !== this.currentUser) return this.clearSmartFollowUp();
    if (!this.permissions.holders.followUp.add || this.dismissedTypes.includes(contact.followUpType)) return;
    this.isOffering = true;
    void this.offerUnlessPending(contact)
      // Without a connection the contact stays remembered for the next time.
      .catch(() => {})
      .finally(() => (this.isOffering = false));
  }

  private clearSmartFollowUp(): void {
    this.localStorage.remove(smartFollowUpObj);
  }

  private async offerUnlessPending(contact: SmartFollowUpData): Promise<void> {
    const hasPending =
      this.permissions.holders.followUp.read &&
      (await firstValueFrom(this.injector.get(FollowUpService).isMemberHasPendingFollowUps(contact.memberId)));
    const answer = hasPending ? undefined : await this.offer(contact);
    if (answer === 'later') return;
    this.clearSmartFollowUp();
    if (answer === 'yes') this.goToPerson(contact);
    if (answer === 'never') this.localStorage.set(dismissSmartFollowUpTypes, [...this.dismissedTypes, contact.followUpType]);
  }

  private async offer(contact: SmartFollowUpData): Promise<OfferAnswer | 'later' | undefined> {
    const { SmartFollowUpDialogComponent } = await import('./smart-follow-up-dialog.component');
    // On a slow line the person is writing again by now.
    if (isWriting(document)) return 'later';
    const dialogs = this.injector.get(DialogUtilityService);
    return firstValueFrom(dialogs.openDialogInsideZone(SmartFollowUpDialogComponent, contact, 'md', 'active-push').afterClosed());
  }

  private goToPerson(contact: SmartFollowUpData): void {
    const open = this.lastDashboard;
    if (open && !open.isClosed && open.model.member.Id === contact.memberId) return this.openNewFollowUp(open, contact);
    this.awaitedDashboard?.unsubscribe();
    this.awaitedDashboard = this.dashboards.dataLoaded$.pipe(take(1)).subscribe((loaded: OpenDashboard) => {
      if (loaded.model.member.Id === contact.memberId) this.openNewFollowUp(loaded, contact);
    });
    this.injector.get(PnModalService).openModal(memberDashboardUrl(contact.memberId));
  }

  private openNewFollowUp(dashboard: OpenDashboard, { date, followUpType }: SmartFollowUpData): void {
    dashboard.openTab('FollowUp');
    const options = { Date: date, StartTime: date, EndTime: date, FollowTypeId: followUpType, IsDone: true };
    this.injector.get(ManageFollowUpModalService).addFor(dashboard.model.member, options);
  }
}
