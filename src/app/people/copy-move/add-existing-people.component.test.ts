/*
 * Checks what the dialog sends, with a test server in place of the real one: first the copy into
 * the church service with and without groups, then searching and adding for a given group.
 */
import { RoleType } from '@app/core/enums/enums';
import { openDialog } from '@app/core/testing/open-dialog';
import type { LightMember } from '../records/merge-members.service';
import { AddExistingPeopleComponent } from './add-existing-people.component';

const people = [{ Id: 5 }, { Id: 6 }] as LightMember[];

// setValue with null stands for a field whose last group was taken out; it is sent as an empty
// list. In the last row the leader's form is invalid without a group, so no request exists and the
// body is undefined.
it.each([
  ['somebody', RoleType.Manager, [7], { MemberIds: [5, 6], GroupIds: [7] }],
  ['somebody who took the groups out again', RoleType.Manager, null, { MemberIds: [5, 6], GroupIds: [] }],
  ['a group leader', RoleType.GroupLeader, [7], { MemberIds: [5, 6], GroupIds: [7] }],
  ['a group leader without a group', RoleType.GroupLeader, null, undefined],
])('%s wants people of the account in the church service', (_, SecurityRoleType, groupIds, sent) => {
  const { server, dialog } = openDialog(AddExistingPeopleComponent, { churchServiceGroups: [] }, { SecurityRoleType });
  dialog['addExistingPeopleForm'].setValue({ selectedMembersList: people, groupIds: groupIds as number[] });
  dialog.addPeople();
  expect(server.requests('CopyMembersToCurrentChurchService')[0]?.request.body).toEqual(sent);
});

it('adds people to the group that the page shows, and looks only for others', () => {
  const { server, dialog } = openDialog(
    AddExistingPeopleComponent,
    { groupId: 7, churchServiceGroups: [] },
    { SecurityRoleType: RoleType.GroupLeader },
  );
  // groupIds stays empty, yet the form is valid: a groupId in the dialog data lifts the leader's
  // need to choose one.
  dialog['addExistingPeopleForm'].patchValue({ selectedMembersList: people });
  dialog.getMembersNames({ txt: 'a', resolve: { next: vi.fn() }, answerWith: (request) => request.subscribe() });
  const search = { SearchText: 'a', IncludeArchived: false, ExcludedMembersIds: [5, 6], SearchInAccount: false };
  expect(server.request('ListLightMembersByName').request.body).toEqual(search);
  dialog.addPeople();
  const { body } = server.request('ListMembers').request;
  // ExtraInfo is JSON text, so it is parsed before comparing.
  expect([body.SelectAll, body.SelectedOrExcludedIds, JSON.parse(body.ExtraInfo)]).toEqual([
    false,
    [5, 6],
    { data: { groupsIds: 7, manageOptions: 1 } },
  ]);
});
