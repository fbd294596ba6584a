import { ComponentFixture, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { provideTranslateService } from '@ngx-translate/core';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { BulkOperationType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import type { CurrentUserSettings } from '@app/core/state/user-settings';
import { PlayedServer, playServer, settle } from '@app/core/testing/data-layer';
import { granted, userMenu, userSettings } from '@app/core/testing/records';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { ChangeAction, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { FreeHeightService } from '@app/shared/layout/free-height.service';
import { BulkActionsComponent } from './bulk-actions.component';
import { MemberListType } from './member-list-type';
import type { MemberRow } from './members-grid';
import type { MembersGridFilter } from './members-grid-filter';
import { MembersListComponent } from './members-list.component';

const ACTIONS = '/Core/Member/ListMembers';
const SET_UP = { HasGroups: true, ChurchServicesTreeForCopy: [], ChurchServicesTreeForMove: [] };
const RIGHTS = ['read', 'add', 'edit', 'delete', 'archive', 'email'].map((right) => `members/${right}`);

const people = (...ids: number[]): MemberRow[] => ids.map((Id) => ({ Id, FullName: `Person ${Id}` }));

describe('a list of people', () => {
  let server: PlayedServer;
  let fixture: ComponentFixture<MembersListComponent>;
  let list: MembersListComponent;
  let asked: MembersGridFilter[];
  /** Answers the open question. */
  let confirm: ((isConfirmed: boolean) => void) | undefined;
  let question: string;

  const globals = () => TestBed.inject(Globals);
  const show = (Total: number, ...Data: MemberRow[]) => {
    fixture.componentRef.setInput('data', { Data, Total, ServerPaging: true });
    fixture.detectChanges();
  };
  const choose = (textKey: string) => {
    const bar = fixture.debugElement.query(By.directive(BulkActionsComponent)).componentInstance as BulkActionsComponent;
    bar.run(bar.model.entries.find((entry) => entry.textKey === textKey)!);
  };

  async function start(memberType = MemberListType.NormalMember, settings: Partial<CurrentUserSettings> = {}) {
    asked = [];
    confirm = undefined;
    const openDefaultConfirmMsg = ({ msg, msgKey }: { msg?: string; msgKey?: string }, onResult: typeof confirm) => {
      question = msg ?? msgKey ?? '';
      confirm = onResult;
    };
    server = playServer(
      provideTranslateService(),
      { provide: FreeHeightService, useValue: { watch: () => () => {} } },
      { provide: DialogService, useValue: { openDefaultConfirmMsg } },
    );
    globals().currentUserSettingsVm = userSettings({
      Menu: userMenu({ CurrentMembersCount: 2000 }),
      LightSecurityPermissions: granted(...RIGHTS, 'ministry/removeMembers'),
      ...settings,
    });
    fixture = TestBed.createComponent(MembersListComponent);
    list = fixture.componentInstance;
    list.refreshData.subscribe((filter) => asked.push(structuredClone(filter)));
    fixture.componentRef.setInput('memberType', memberType);
    fixture.componentRef.setInput('actionsServiceUrl', ACTIONS);
    fixture.componentRef.setInput('usedFilter', { SearchText: 'smith' });
    fixture.detectChanges();
    server.answer('InitMembersGrid', SET_UP);
    fixture.detectChanges();
    await settle();
    fixture.detectChanges();
  }

  it('acts on whom was selected when the action was chosen, whatever happens until it is confirmed', async () => {
    await start();
    const rows = people(1, 2, 3, 4);
    show(1234, ...rows);
    list.table.selectAll();
    rows.slice(0, 3).forEach((row) => list.toggleSelectedRow(row));
    expect(list.model.selectedMembersCount).toBe(1231);
    fixture.detectChanges();
    choose('membersPage.membersBulkDeleteLable');
    list.clearSelection();
    fixture.componentRef.setInput('usedFilter', {});
    fixture.detectChanges();
    confirm!(true);
    expect(question).toContain('member.deleteHintMsg');
    expect(server.request(ACTIONS).request.body).toMatchObject({
      SearchText: 'smith',
      OperationType: BulkOperationType.Delete,
      SelectAll: true,
      SelectedOrExcludedIds: [1, 2, 3],
    });
  });

  it('never takes everybody for nobody, and leaves the host’s filter alone', async () => {
    await start();
    show(4, ...people(1, 2, 3, 4));
    choose('archived.archive');
    confirm!(true);
    expect(server.request(ACTIONS).request.body).toMatchObject({ SelectAll: false, SelectedOrExcludedIds: [] });
    expect(list.usedFilter).toEqual({ SearchText: 'smith' });
  });

  it.each<[string, MemberListType, boolean, number]>([
    ['membersPage.membersBulkDeleteLable', MemberListType.NormalMember, false, 1998],
    ['membersPage.membersBulkDeleteLable', MemberListType.ArchivedMember, false, 2000],
    ['membersPage.membersBulkDeleteLable', MemberListType.ArchivedMember, true, 1998],
    ['membersPage.removeMember', MemberListType.NormalMember, false, 1998],
    ['archived.archive', MemberListType.NormalMember, false, 1998],
    ['archived.archive', MemberListType.NormalMember, true, 2000],
    ['archived.restore', MemberListType.ArchivedMember, false, 2002],
  ])('%s in a list of kind %i, archived people counted: %s', async (action, kind, IsArchivedCounted, expected) => {
    await start(kind, { IsArchivedCounted });
    const rows = people(1, 2, 3);
    show(3, ...rows);
    rows.slice(0, 2).forEach((row) => list.toggleSelectedRow(row));
    fixture.detectChanges();
    choose(action);
    confirm!(true);
    server.answer(ACTIONS, null, { Type: 'error' });
    expect([globals().CurrentMembersCount, list.model.selectedMembersCount]).toEqual([2000, 2]);
    confirm!(true);
    server.answer(ACTIONS);
    expect([globals().CurrentMembersCount, list.model.selectedMembersCount]).toEqual([expected, 0]);
  });

  it('keeps ticked people through an announced change, but not who has left, nor a selection of everybody', async () => {
    await start();
    const [first, ...others] = people(1, 2, 3);
    show(3, first, ...others);
    const announce = (action: ChangeAction, memberId = 0, result: JsonActionResult | null = null) =>
      TestBed.inject(ModalCommunication).announceMembersChanged({ action, memberId, result, isQuickAdd: false });
    list.toggleSelectedRow(first);
    announce(ChangeAction.AddTemp);
    expect(asked).toHaveLength(1);
    announce(ChangeAction.Add);
    expect(asked[1]).toMatchObject({ Page: 1, SelectAll: false, SelectedOrExcludedIds: [1] });
    list.toggleSelectedRow(others[0]);
    // Archived in the record; the other one is saved with new relatives.
    announce(ChangeAction.Add, 1);
    announce(ChangeAction.Add, 2, { Type: 'success' } as JsonActionResult);
    expect(asked[3]).toMatchObject({ SelectedOrExcludedIds: [2] });
    list.table.selectAll();
    announce(ChangeAction.Delete);
    expect(asked[4]).toMatchObject({ SelectAll: false, SelectedOrExcludedIds: [] });
    // Everybody of the old rows, while the new ones are on their way.
    list.table.selectAll();
    show(900, ...people(7, 8));
    expect(list.model.selectedMembersCount).toBe(0);
  });

  it('a person who is deleted leaves the list and the count; a contact only the list', async () => {
    await start();
    const rows = people(1, 2, 3);
    rows[1].IsContact = true;
    show(3, ...rows);
    for (const row of rows.slice(0, 2)) {
      list.deleteMember(row);
      confirm!(true);
      server.answer('Delete');
    }
    // A change of somebody else doesn't bring them back.
    list.updateMemberRow.subscribe(({ tableData, updatedDataCallBack }) => updatedDataCallBack(tableData));
    const result = { Type: 'success', ResultData: { Id: 3 } } as JsonActionResult;
    TestBed.inject(ModalCommunication).announceMembersChanged({
      action: ChangeAction.Update,
      result,
      memberId: 3,
      isQuickAdd: false,
    });
    fixture.detectChanges();
    list.table.selectAll();
    expect([list.model.selectedMembersCount, list.table.filteredData.length, globals().CurrentMembersCount]).toEqual([
      1, 1, 1999,
    ]);
  });
});
