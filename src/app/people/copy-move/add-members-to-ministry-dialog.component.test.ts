/*
 * Drives the ministry dialog against a test server: which groups it offers, when it lets the user
 * go on, and what it sends and does when the server refuses. Answers are given by hand, so a test
 * decides which request is late.
 */
import { BulkOperationType, RoleType } from '@app/core/enums/enums';
import { settle } from '@app/core/testing/data-layer';
import { openDialog } from '@app/core/testing/open-dialog';
import { AddMembersToMinistryDialogComponent } from './add-members-to-ministry-dialog.component';

const service = (ChurchServiceId: number, role = RoleType.Manager) => ({
  ChurchServiceId,
  ChurchServiceName: `Ministry ${ChurchServiceId}`,
  RoleType: role,
});

/**
 * Ministry 1 comes first for copying and 2 for moving, so these are preselected. What is passed in
 * rest overrides the defaults.
 */
function open(rest: object = {}) {
  return openDialog(AddMembersToMinistryDialogComponent, {
    membersGridVm: {
      ChurchServicesTreeForCopy: [service(1), service(2), service(3, RoleType.GroupLeader)],
      ChurchServicesTreeForMove: [service(2)],
    },
    countOfFilterMembers: 3,
    isCopyToOtherService: true,
    usedFilter: { SearchText: 'a' },
    filter: { SelectAll: false, SelectedOrExcludedIds: [5, 6, 7] },
    actionsServiceUrl: '/Core/Member/ListMembers',
    ...rest,
  });
}

it('offers the groups of the ministry that was chosen last, whichever answer is late', () => {
  const { server, dialog } = open();
  // Opening has already asked for the groups of ministry 1, and the request is left unanswered.
  // The second choice cancels it; key 0 in the result is the added entry for no group.
  const late = server.request('ListGroupsByServiceId/1');
  dialog.model.selectedServiceIdToCopyOrMove = 2;
  dialog.serviceChanged();
  server.answer('ListGroupsByServiceId/2', [{ Key: 20, Value: 'Choir' }]);
  expect(late.cancelled).toBe(true);
  expect(dialog.model.selectedServiceGroups.map(({ Key }) => Key)).toEqual([0, 20]);
});

it('waits for a group where the user is a group leader, and forgets it with the ministry', () => {
  const { server, dialog } = open();
  dialog.model.selectedServiceIdToCopyOrMove = 3;
  dialog.serviceChanged();
  server.answer('ListGroupsByServiceId/3', [{ Key: 30, Value: 'Youth' }]);
  // No group is chosen yet, so copyOrMove stops before sending.
  dialog.copyOrMove();
  expect(server.requests('ListMembers')).toEqual([]);
  dialog.model.selectedGroupIdToAddTo = 30;
  expect(dialog.valid).toBe(true);
  dialog.model.selectedServiceIdToCopyOrMove = 2;
  dialog.serviceChanged();
  expect(dialog.model.selectedGroupIdToAddTo).toBe(0);
});

it('moves exactly the selected people, and stays open when the service refuses', async () => {
  const { server, dialog, closedWith } = open({ isCopyToOtherService: false });
  dialog.copyOrMove();
  // The refusal must leave the dialog usable: the same call is repeated below and closes it with
  // true.
  const { request } = server.answer('ListMembers', null, { Type: 'error' });
  expect(request.body).toMatchObject({
    SearchText: 'a',
    SelectAll: false,
    SelectedOrExcludedIds: [5, 6, 7],
    OperationType: BulkOperationType.Move,
  });
  expect(JSON.parse(request.body.ExtraInfo)).toEqual({ data: { churchServiceId: 2, churchServiceGroupId: 0 } });
  await settle();
  expect(closedWith).not.toHaveBeenCalled();
  dialog.copyOrMove();
  server.answer('ListMembers');
  await settle();
  expect(closedWith).toHaveBeenCalledWith(true);
});
