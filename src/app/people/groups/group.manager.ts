import type { DestroyRef } from '@angular/core';
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseViewManager } from '@app/core/base/base-manager';
import { Actions } from '@app/core/constants/actions';
import { Grid } from '@app/core/constants/limits';
import { TranslateService } from '@app/core/translate/translate.service';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { type Channel, openMessageDialog } from '@app/shared/dialogs/message-channels';
import { type ListFilter, ListPage } from '@app/shared/list-page/list-page';
import { ARE_YOU_SURE, ScreenRequests } from '@app/shared/requests/screen-requests';
import type { GridDataSource } from '@app/shared/table/table-records';
import type { Group, GroupList } from '../records/group';
import { GroupService } from '../records/group.service';
import type { GroupComponent } from './group.component';
import { groupPeopleFilter } from './group-messages';

interface GroupsFilter extends ListFilter {
  SearchText: string;
}

/** Loads and changes the groups of the page. */
export class GroupManager extends BaseViewManager<GroupComponent> {
  readonly list: ListPage<GroupsFilter, Group>;
  private readonly requests: ScreenRequests;
  private readonly service = inject(GroupService);
  private readonly dialogs = inject(DialogService);
  private readonly translate = inject(TranslateService);

  constructor(view: GroupComponent, screen: DestroyRef) {
    super(view);
    this.requests = new ScreenRequests(screen);
    const filter = { Page: 1, PageSize: Grid.defaultPageSizeGridDesktop, SearchText: '' };
    this.list = new ListPage<GroupsFilter, Group>(screen, filter, (wanted) =>
      this.service.list(wanted).pipe(map((answer) => answer && this.showColumnsFor(answer))),
    );
  }

  deleteGroup(group: Group): void {
    const text = (name: string, values?: object) => this.translate.instant(name, values);
    const people = text('common.labelled', { label: text('groupPage.groupsGrid.membersCount'), value: group.MembersCount });
    this.requests.confirmAndSave(
      group.MembersCount ? { msg: `${text(ARE_YOU_SURE.msgKey!)}<br>${people}` } : ARE_YOU_SURE,
      () => this.service.deleteGroup(group),
      () => this.list.load(),
    );
  }

  exportGroup(): void {
    this.service.exportGroup({ SearchText: this.list.listedBy.SearchText });
  }

  sendMessage(channel: Channel, { Id }: Group): void {
    const data = { url: Actions.Core.Member.listMemberUrl, filter: groupPeopleFilter(Id, channel.operation) };
    openMessageDialog(this.dialogs, channel, data);
  }

  /** Which columns the table has depends on the answer; its rows are handed on. */
  private showColumnsFor({ DataSource, ShowPrivacy }: GroupList): GridDataSource<Group> {
    const { model } = this.view;
    model.showPrivacy = ShowPrivacy;
    model.hasLegacyLeaders = (DataSource.Data ?? []).some(({ ResponsibleName }) => !!ResponsibleName);
    return DataSource;
  }
}
