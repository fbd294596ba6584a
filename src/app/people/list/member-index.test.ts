import { ComponentFixture, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { BulkOperationType, GroupSearchType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { PlayedServer, playServer, settle } from '@app/core/testing/data-layer';
import { granted, userMenu, userSettings } from '@app/core/testing/records';
import { ChangeAction, type MemberChangeEvent, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { FreeHeightService } from '@app/shared/layout/free-height.service';
import { MemberIndexComponent } from './member-index.component';
import { MembersListComponent } from './members-list.component';

const LIST = '/Core/Member/ListMembers';
const NAMES = ['Ann Fisher', 'Ben Grant', 'Cora Fisher'];
const rows = NAMES.map((FullName, at) => ({ Id: at + 1, FullName, CleanedFullName: FullName.toLowerCase() }));

describe('the people page', () => {
  let server: PlayedServer;
  let fixture: ComponentFixture<MemberIndexComponent>;
  let page: MemberIndexComponent;

  const shown = () => page.model.displayedMembersDataSource?.Data?.map(({ FullName }) => FullName);
  /** A plain list, as the service answers it. */
  const answerList = (Data = rows, Total = Data.length) =>
    server.request(LIST).flush({ Data, Total, ServerPaging: Total > Data.length });

  async function start(query: Record<string, string> = {}, CountOfMembers = rows.length) {
    const route = { snapshot: { queryParamMap: convertToParamMap(query) } };
    server = playServer(
      provideTranslateService(),
      { provide: ActivatedRoute, useValue: route },
      { provide: FreeHeightService, useValue: { watch: () => () => {} } },
    );
    vi.stubGlobal('innerWidth', 1400);
    TestBed.inject(Globals).currentUserSettingsVm = userSettings({
      Menu: userMenu({ CurrentMembersCount: CountOfMembers }),
      LightSecurityPermissions: granted('members/read', 'members/delete'),
    });
    fixture = TestBed.createComponent(MemberIndexComponent);
    page = fixture.componentInstance;
    fixture.detectChanges();
    server.answer('InitMembersPage', { GroupsList: [], CountOfMembers });
    server.answer('InitMembersGrid', {});
    fixture.detectChanges();
    await settle();
  }

  afterEach(() => void vi.unstubAllGlobals());

  it('searches the whole list where it is held, and again in all of it', async () => {
    await start();
    answerList();
    page.searchFilter('fisher');
    expect(shown()).toEqual(['Ann Fisher', 'Cora Fisher']);
    expect(page.model.bulkActionsFilter.SearchText).toBe('fisher');
    page.searchFilter('g');
    expect(shown()).toEqual(['Ben Grant']);
    expect(server.requests(LIST)).toEqual([]);
  });

  it('the held list is as its people are: without a deleted one, and with new names', async () => {
    await start();
    answerList(rows.map((row) => ({ ...row })));
    fixture.detectChanges();
    (fixture.debugElement.query(By.directive(MembersListComponent)).componentInstance as MembersListComponent).memberLeft.emit(1);
    const renamed = {
      action: ChangeAction.Update,
      memberId: 3,
      isQuickAdd: false,
      result: { Type: 'success', ResultData: { Id: 3, FullName: 'Cora Grant' } },
    };
    TestBed.inject(ModalCommunication).announceMembersChanged(renamed as MemberChangeEvent);
    page.searchFilter('grant');
    expect(shown()).toEqual(['Ben Grant', 'Cora Grant']);
    // Nobody here, but a colleague may have added somebody since.
    page.searchFilter('fisher');
    const added = ['Dan Fisher', 'Eve Fisher'];
    answerList(added.map((FullName, at) => ({ Id: at + 4, FullName, CleanedFullName: FullName.toLowerCase() })));
    expect(shown()).toEqual(added);
    // As many as were held, but not everybody.
    page.searchFilter('');
    answerList();
    expect(shown()).toEqual(NAMES);
  });

  it.each([
    ['one page of it is here', 40],
    ['it is too long', 501],
  ])('has the service search the list when %s', async (_, total) => {
    await start({}, total);
    answerList(rows, total);
    page.searchFilter('fi');
    page.searchFilter('fis');
    const [former, latest] = server.requests(LIST);
    expect([former.cancelled, latest.request.body.SearchText]).toEqual([true, 'fis']);
    // Nobody was found.
    latest.flush({ Data: null, Total: 0, ServerPaging: false });
    expect(shown() ?? []).toEqual([]);
  });

  it('a selection of everybody lasts from page to page, but not into other criteria', async () => {
    await start({ Created: 'ThisYear' }, 2000);
    answerList(rows, 600);
    fixture.detectChanges();
    const grid: MembersListComponent = fixture.debugElement.query(By.directive(MembersListComponent)).componentInstance;
    const selectedOn = (Page: number, total: number) => {
      grid.pageChanged({ Page, PageSize: 50 });
      answerList(rows, total);
      fixture.detectChanges();
      return grid.model.selectedMembersCount;
    };
    grid.table.selectAll();
    expect(selectedOn(2, 600)).toBe(600);
    page.model.filterDto.CreationDateFrom = null;
    expect(selectedOn(3, 2000)).toBe(0);
  });

  it('a group’s page never asks for anybody outside the group', async () => {
    await start({ gid: '7', Created: 'ThisYear' });
    expect(page.model.bulkActionsFilter).toMatchObject({ Groups: [7], GroupIdToIncludeLeaders: 7 });
    const { body } = server.request(LIST).request;
    const year = new Date().getFullYear();
    expect(body).toMatchObject({
      Groups: [7],
      GroupSearchType: GroupSearchType.In,
      IsAdvancedSearch: true,
      CreationDateFrom: `${year}-01-01`,
      CreationDateTo: `${year}-12-31`,
      OperationType: BulkOperationType.List,
    });
  });
});
