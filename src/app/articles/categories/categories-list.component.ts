import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PermissionService } from '@app/core/permissions/permission.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { CategoryDto } from '../post-records';
import { CategoriesService } from './categories.service';
import { ManageCategoriesComponent } from './manage-categories.component';

/** The dialog in which the articles' categories are added, renamed and deleted. */
@Component({
  imports: [IconComponent, ManageCategoriesComponent, ModalTemplateComponent, NoDataResultComponent, TranslatePipe],
  template: `<pn-modalTemplate fullscreen hideActions>
    <div title>{{ 'blogPage.manageCategories' | translate }}</div>
    <div content>
      <pn-manage-categories class="mb-3" (fireRefresh)="refreshList()" />
      @for (category of model.categories; track category.Id) {
        <div class="label-row" role="group" [attr.aria-label]="category.Name">
          <bdi>{{ category.Name }}</bdi>
          @if (rights.delete) {
            <button type="button" class="icon-button" [attr.aria-label]="'common.Delete' | translate" (click)="remove(category)">
              <pn-icon class="text-red" icon="trash" />
            </button>
          }
          @if (rights.edit) {
            <button
              type="button"
              class="icon-button"
              [attr.aria-label]="'common.Edit' | translate"
              (click)="category.showEdit = true"
            >
              <pn-icon icon="pen" />
            </button>
          }
          @if (category.showEdit) {
            <pn-manage-categories [category]="category" (fireRefresh)="refreshList()" (cancelEdit)="category.showEdit = false" />
          }
        </div>
      } @empty {
        @if (model.categories) {
          <no-data-result />
        }
      }
    </div>
  </pn-modalTemplate>`,
  styleUrl: '../../shared/named-labels/_label-rows.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CategoriesListComponent {
  protected readonly model = { categories: null as (CategoryDto & { showEdit?: boolean })[] | null };
  protected readonly rights = inject(PermissionService).holders.posts;
  private readonly service = inject(CategoriesService);
  private readonly hub = inject(ModalCommunication);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  constructor() {
    this.getList();
  }

  protected refreshList(): void {
    this.getList();
    this.hub.announceRefreshBlogCategories();
  }

  protected remove({ Id }: CategoryDto): void {
    this.requests.confirmAndSave(
      { msgKey: 'common.DeleteConfirmation' },
      () => this.service.delete(Id),
      () => this.refreshList(),
    );
  }

  private getList(): void {
    this.requests.load(this.service.list(), (categories) => (this.model.categories = categories ?? []));
  }
}
