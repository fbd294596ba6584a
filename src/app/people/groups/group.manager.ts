import type { DestroyRef } from '@angular/core';
import { map } from 'rxjs';
import { appInjector } from '@app/core/base/app-injector';
import { BaseViewManager } from '@app/core/base/base-manager';
import { Actions } from '@app/core/constants/actions';
import { Grid } from '@app/core/constants/limits';
import { showFailure } from '@app/core/data/show-failure';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { type ListFilter, ListPage } from '@app/shared/list-page/list-page';
import type { GridDataSource } from '@app/shared/table/table-records';
import type { Group, GroupList } from '../records/group';
import { GroupService } from '../records/group.service';
import type { GroupComponent } from './group.component';
import { type GroupMessage, groupPeopleFilter } from './group-messages';

interface GroupsFilter extends ListFilter {
  SearchText: string;
}

/** Loads and changes the groups of the page. */
export class GroupManager extends BaseViewManager<GroupComponent> {
  readonly list: ListPage<GroupsFilter, Group>;
  private readonly service = appInjector.get(GroupService);
  private readonly dialogs = appInjector.get(DialogService);

  constructor(view: GroupComponent, screen: DestroyRef) {
    super(view, 'GroupManager');
    const filter = { Page: 1, PageSize: Grid.defaultPageSizeGridDesktop, SearchText: '' };
    this.list = new ListPage<GroupsFilter, Group>(screen, filter, (wanted) =>
      this.service.list(wanted).pipe(map((answer) => answer && this.take(answer))),
    );
  }

  deleteGroup(group: Group): void {
    this.dialogs.openDefaultConfirmMsg({ msgKey: 'dialog.confirmDialog.contentMsg' }, (isConfirmed) => {
      if (!isConfirmed) return;
      this.service.deleteGroup(group).subscribe({ next: ({ Type }) => Type === 'success' && this.list.load(), ...showFailure });
    });
  }

  exportGroup(): void {
    this.service.exportGroup({ SearchText: this.list.filter.SearchText });
  }

  sendMessage({ channel, operation, size }: GroupMessage, { Id }: Group): void {
    const data = { url: Actions.Core.Member.listMemberUrl, filter: groupPeopleFilter(Id, operation) };
    void this.dialogs.openFeatureDialog(channel, data, size);
  }

  private take({ DataSource, ShowPrivacy }: GroupList): GridDataSource<Group> {
    const { model } = this.view;
    model.showPrivacy = ShowPrivacy;
    model.hasLegacyLeaders = DataSource.Data.some(({ ResponsibleName }) => !!ResponsibleName);
    return DataSource;
  }
}
