import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { Routes } from '@angular/router';
import { Store } from '@ngrx/store';
import { BaseComponent } from '@app/core/base/base-component';
import { linkGroupsStore } from '@app/shared/link-groups/link-groups.store';
import { ListItemsComponent } from '@app/shared/link-groups/list-items.component';
import { ToolsIndexService } from './tools-index.service';

const toolsStore = linkGroupsStore('Tools', () => {
  const service = inject(ToolsIndexService);
  return () => service.getToolsLinks();
});

/** The links to the tools that the user may open. */
@Component({
  imports: [ListItemsComponent],
  template: '<pn-list-items [items]="tools" />',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ToolsIndexComponent extends BaseComponent implements OnInit {
  private readonly store = inject(Store);
  protected readonly tools = this.store.select(toolsStore.groups);

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.store.dispatch(toolsStore.fetch());
  }
}

export const toolsRoutes: Routes = [{ path: '', component: ToolsIndexComponent, providers: toolsStore.providers }];
