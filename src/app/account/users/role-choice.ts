import { inject } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { Subscription } from 'rxjs';
import type { KeyValue } from '@app/core/data/key-value';
import { RoleType } from '@app/core/enums/enums';
import type { ScreenRequests } from '@app/shared/requests/screen-requests';
import { currentServiceId } from './current-service-id';
import type { ServiceRolesVm } from './user-records';
import { UsersService } from './users.service';

const NOTHING: ServiceRolesVm = { Roles: [], Groups: [] };

/** A ministry, a role in it, and the groups of a group leader. Only what the chosen ministry offers stays chosen. */
export class RoleChoice {
  readonly form = new FormGroup({
    ServiceId: new FormControl<number | null>(null),
    SecurityRoleId: new FormControl<number | null>(null, Validators.required),
    selectedGroups: new FormControl<number[]>([], {
      nonNullable: true,
      validators: (groups) => (this.isGroupsVisible ? Validators.required(groups) : null),
    }),
  });
  services: KeyValue<number, string>[] = [];
  offered = NOTHING;
  isGroupsVisible = false;
  /** 0 for a new user. */
  userId = 0;
  includeMemberAccessAnyway = false;

  /** The role that the user has had so far. */
  private held?: { Id: number; Type: RoleType };
  private readonly service = inject(UsersService);
  private running?: Subscription;

  constructor(private readonly requests: ScreenRequests) {}

  get groupIds(): number[] {
    return this.form.controls.selectedGroups.value;
  }

  /** The choice as the records of users name it. */
  get value() {
    const { ServiceId, SecurityRoleId } = this.form.getRawValue();
    return { ServiceId: ServiceId ?? undefined, SecurityRoleId, Groups: this.groupIds.map((Key) => ({ Key, Value: '' })) };
  }

  /** Shows what is missing. */
  validate(): boolean {
    this.form.markAllAsTouched();
    return !this.form.invalid;
  }

  /** For a new user: starts at the ministry wished for, else at the current one, else at the first that is offered. */
  offerMinistries(wished = 0): void {
    const current = currentServiceId();
    this.requests.load(this.service.getAvailableServicesForUserByUserId(0), (services) => {
      this.services = services ?? [];
      const keys = this.services.map(({ Key }) => Key);
      const ServiceId = [wished, current, ...keys].find((id) => keys.includes(id)) ?? null;
      this.form.patchValue({ ServiceId });
      this.loadRoles(ServiceId ?? current);
    });
  }

  /** For a role that is held already. */
  show(ServiceId: number, SecurityRoleId: number | null, groups: KeyValue<number, string>[] | null): void {
    const selectedGroups = (groups ?? []).map(({ Key }) => Key);
    this.held = SecurityRoleId
      ? { Id: SecurityRoleId, Type: selectedGroups.length ? RoleType.GroupLeader : RoleType.Manager }
      : undefined;
    this.form.reset({ ServiceId, SecurityRoleId, selectedGroups });
    this.loadRoles(ServiceId);
  }

  loadRoles(serviceId: number): void {
    this.running?.unsubscribe();
    const request = this.service.getRolesByServiceId(serviceId, this.userId, this.includeMemberAccessAnyway);
    this.running = this.requests.load(request, (offered) => this.offer(offered ?? NOTHING));
  }

  selectedRoleChanged(): void {
    const { SecurityRoleId, selectedGroups } = this.form.controls;
    const role = this.offered.Roles?.find(({ Id }) => Id === SecurityRoleId.value);
    if (!role) SecurityRoleId.setValue(null);
    this.isGroupsVisible = role?.Type === RoleType.GroupLeader;
    selectedGroups.setValue(
      this.groupIds.filter((id) => this.isGroupsVisible && this.offered.Groups?.some(({ Key }) => Key === id)),
    );
  }

  /** A role that the user holds is there even when nobody could be given it. */
  private offer(offered: ServiceRolesVm): void {
    const { held } = this;
    const Roles = offered.Roles ?? [];
    this.offered = offered;
    if (!held || Roles.some(({ Id }) => Id === held.Id)) return this.selectedRoleChanged();
    this.running = this.requests.load(this.service.getUserRoles(), (names) => {
      const Name = names?.find(({ Key }) => Key === held.Id)?.Value ?? '';
      this.offered = { ...offered, Roles: [...Roles, { ...held, Name }] };
      this.selectedRoleChanged();
    });
  }
}
