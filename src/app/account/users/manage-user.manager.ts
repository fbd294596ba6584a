import { DestroyRef, inject } from '@angular/core';
import { finalize, map, type Observable, of, type Subscription, switchMap, tap } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { BaseManager } from '@app/core/base/base-manager';
import { withOwnChanges } from '@app/core/base/own-changes';
import { quietly } from '@app/core/data/failures';
import { Globals } from '@app/core/state/globals';
import { ChangeAction, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { withRefreshToken } from '../password/with-refresh-token';
import { currentServiceId } from './current-service-id';
import type { ManageUserComponent } from './manage-user.component';
import { ownRole } from './own-role';
import { RoleChoice } from './role-choice';
import type { EditUserVm, NewUserEmailVm, UserDto } from './user-records';
import { UsersService } from './users.service';

/** The requests of the user dialog, and what their answers do to its form. */
export class ManageUserManager extends BaseManager<ManageUserComponent> {
  readonly choice: RoleChoice;
  private readonly requests: ScreenRequests;
  private readonly service = inject(UsersService);
  private readonly hub = inject(ModalCommunication);
  private isSearching = false;
  private opened?: { id: number; user: UserDto };
  private unanswered?: { typed: string; sent: UserDto };
  private search?: Subscription;

  constructor(view: ManageUserComponent, screen: DestroyRef) {
    super(view);
    this.requests = new ScreenRequests(screen);
    this.choice = new RoleChoice(this.requests);
  }

  get isBusy(): boolean {
    return this.isSearching || this.requests.isSaving;
  }

  newUserSearch(email: string, memberId: number): void {
    this.forgetSearch();
    this.isSearching = true;
    const request = this.service.newUserSearch(email, memberId).pipe(finalize(() => (this.isSearching = false)));
    this.search = this.requests.ask(request, (answer) => this.showFound(answer));
  }

  /** An answer about an address that was changed meanwhile doesn't count. */
  forgetSearch(): void {
    this.search?.unsubscribe();
  }

  editUser(id: number): void {
    const close = () => this.view.closeDialog();
    this.requests.loadRecord(this.service.editUser(id, true), (edit) => (edit ? this.showUser(id, edit) : close()));
  }

  save(): void {
    const { model, form } = this.view;
    const typed = Object.entries(form.getRawValue()).map(([name, value]) => [
      name,
      typeof value === 'string' ? value.trim() : value,
    ]);
    const user: UserDto = {
      ...Object.fromEntries(typed),
      ...this.choice.value,
      UserId: model.userId,
      MemberId: model.memberId,
      RefreshToken: '',
    };
    if (model.found === 'invitable') {
      const invitation = { ...this.choice.value, Email: user.Email, UserName: user.Email, UserId: 0 };
      return this.requests.save(this.service.sendNewUserInvitation(invitation), () => this.done(), {
        unanswered: 'communication.mayHaveGoneOut',
      });
    }
    if (!model.isUserEditMode) return this.requests.save(this.service.createUser(user), () => this.saved(user));
    let sent = user;
    const update = this.merged(user).pipe(
      switchMap((merged) => this.service.updateUser((sent = merged))),
      tap(() => (this.unanswered = undefined)),
    );
    this.requests.save(update, () => this.saved(sent));
  }

  /** The user as they are stored now, with what was changed here. */
  private merged(user: UserDto): Observable<UserDto> {
    const { unanswered, opened } = this;
    const typed = JSON.stringify(user);
    // After a lost answer the same goes once more: another request would send a second mail, or find the old password wrong.
    if ((user.SendAccountInformationFlag || user.Password) && unanswered?.typed === typed) return of(unanswered.sent);
    return this.service.editUser(opened!.id, true).pipe(
      map((stored) => stored?.UserDto ?? user),
      map((now) => ({
        ...withOwnChanges(opened!.user, user, now, [], [['Email', 'UserName']]),
        ...ownRole(opened!.user, user, now),
      })),
      switchMap((merged) => withRefreshToken((RefreshToken) => of({ ...merged, RefreshToken }))),
      tap((sent) => (this.unanswered = { typed, sent })),
    );
  }

  private saved({ MemberId, Email }: UserDto): void {
    const member = { Id: MemberId, Email };
    if (MemberId > 0)
      this.hub.announceMembersChanged({ action: ChangeAction.AddUpdateUser, memberId: MemberId, isQuickAdd: false, member });
    this.done();
  }

  private done(): void {
    this.hub.announceUsersChanged();
    this.view.closeDialog();
  }

  private showFound(answer: NewUserEmailVm | null): void {
    const { model, form } = this.view;
    if (!answer) {
      model.found = 'nobody';
    } else if (answer.IsUserExistOnCurrentService) {
      model.found = 'here';
      model.memberId = 0;
    } else if (answer.IsUserExistOnOtherService) {
      model.found = answer.IsAllowedToSendInvitation ? 'invitable' : 'elsewhere';
      if (model.memberId) form.patchValue({ Email: answer.Email });
    } else {
      model.found = 'person';
      // What was typed while the answer was on its way stays.
      const Email = form.getRawValue().Email || answer.Email || '';
      form.patchValue({ ...filled(answer), Email, UserName: answer.UserName || (model.memberId ? '' : Email) });
    }
    this.view.applyRules();
  }

  /** `membershipId` names the user in the address; the record's own `UserId` may be another number. */
  private showUser(membershipId: number, { UserDto: user, IsEmailRequired, IsPendingApproval }: EditUserVm): void {
    const { model, form } = this.view;
    this.opened = { id: membershipId, user };
    const settings = appInjector.get(Globals).currentUserSettingsVm;
    const { UserId: userId, MemberId: memberId, UserName: storedUserName, Email: storedEmail } = user;
    const stored = { userId, memberId, storedUserName, storedEmail };
    Object.assign(model, { ...stored, found: 'person', isEmailRequired: IsEmailRequired });
    form.patchValue(filled(user));
    const isOwn = membershipId === settings?.CurrentLoggedInUserId;
    if (isOwn) model.own = form.getRawValue();
    // Whoever has an account may also become a plain member.
    this.choice.userId = membershipId;
    this.choice.show(user.ServiceId ?? currentServiceId(), user.SecurityRoleId, user.Groups);
    if (!model.isRoleVisible || IsPendingApproval || isOwn) this.choice.form.disable();
    this.view.applyRules();
    if (user.Email) this.askForFirstVisit(membershipId, user);
  }

  /** Only the list of users knows who has never signed in. */
  private askForFirstVisit(membershipId: number, { Email, ServiceId }: UserDto): void {
    const filter = {
      ...{ Page: 1, PageSize: 20, Sort: null, RoleId: 0, IncludeSubServices: true },
      ServiceId: ServiceId ?? currentServiceId(),
      SearchText: Email,
    };
    this.requests.ask(this.service.getlistChurchServiceUsers(filter, false).pipe(quietly()), (found) => {
      const user = found?.Data?.find(({ MemberShipId }) => MemberShipId === membershipId);
      // The right address may have been typed meanwhile.
      if (user && !user.LastAccessDate) this.view.inviteAt(this.view.form.controls.Email.value.trim());
    });
  }
}

/** Without what the service writes as null: the fields are texts, and stay empty then. */
function filled<Fields extends object>(record: Fields): Partial<Fields> {
  return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null)) as Partial<Fields>;
}
