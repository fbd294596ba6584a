/*
 * Shows the report links held in the store and asks for them on opening; the template gets the
 * stream itself, so links that arrive later still appear.
 */
import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { Store } from '@ngrx/store';
import { BaseComponent } from '@app/core/base/base-component';
import { ListItemsComponent } from '@app/shared/link-groups/list-items.component';
import { reportsStore } from './reports.store';

/** The links to the reports that the user may open. */
@Component({
  imports: [ListItemsComponent],
  template: '<pn-list-items [items]="reports" />',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ReportIndexComponent extends BaseComponent implements OnInit {
  private readonly store = inject(Store);
  protected readonly reports = this.store.select(reportsStore.groups);

  /**
   * The body is cleared before the fetch is dispatched.
   */
  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.store.dispatch(reportsStore.fetch());
  }
}
