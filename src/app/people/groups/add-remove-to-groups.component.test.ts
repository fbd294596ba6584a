import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { RoleType } from '@app/core/enums/enums';
import { settle } from '@app/core/testing/data-layer';
import { openDialog } from '@app/core/testing/open-dialog';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { AddRemoveToGroupsComponent } from './add-remove-to-groups.component';
import { GroupsOperationType } from './groups-operation-type';

const { AddToGroups, RemoveFromGroups } = GroupsOperationType;

it('needs a group unless the opener does without, and keeps their order', async () => {
  const service = vi.fn((_groupIds: number[]) => of({ Type: 'success' }));
  const { dialog, closedWith } = openDialog(AddRemoveToGroupsComponent, { countOfFilterMembers: 2, service });
  dialog.manageGroups();
  expect([service.mock.calls.length, dialog.model.showManageGroupValidationMsg]).toEqual([0, true]);
  dialog.selectGroups([9, 4]);
  expect(dialog.model.showManageGroupValidationMsg).toBe(false);
  dialog.manageGroups();
  expect(service).toHaveBeenCalledWith([9, 4]);
  await settle();
  expect(closedWith).toHaveBeenCalledWith({ Type: 'success' });

  TestBed.resetTestingModule();
  openDialog(AddRemoveToGroupsComponent, { countOfFilterMembers: 2, service, isGroupsNotRequired: true }).dialog.manageGroups();
  expect(service).toHaveBeenLastCalledWith([]);
});

it.each([
  ['a group leader removed people', RoleType.GroupLeader, RemoveFromGroups, 'success', true],
  ['the service refused', RoleType.GroupLeader, RemoveFromGroups, 'error', false],
  ['a group leader added people', RoleType.GroupLeader, AddToGroups, 'success', false],
  ['another user removed people', RoleType.Manager, RemoveFromGroups, 'success', false],
])('when %s', (_, SecurityRoleType, operationType, Type, isAnnounced) => {
  const data = { operationType, countOfFilterMembers: 1, service: () => of({ Type }) };
  const { dialog } = openDialog(AddRemoveToGroupsComponent, data, { SecurityRoleType });
  const announced = vi.fn();
  TestBed.inject(ModalCommunication).membersChangeAnnounced$.subscribe(announced);
  dialog.selectGroups([4]);
  dialog.manageGroups();
  expect(announced).toHaveBeenCalledTimes(isAnnounced ? 1 : 0);
});
