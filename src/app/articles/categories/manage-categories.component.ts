import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import type { RequestOptions } from '@app/core/data/base-api.service';
import { NameFormComponent } from '@app/shared/named-labels/name-form.component';
import { type CategoryDto, LONGEST_CATEGORY } from '../post-records';
import { CategoriesService } from './categories.service';

/** Adds a category, or renames the one that it is given. */
@Component({
  selector: 'pn-manage-categories',
  imports: [NameFormComponent],
  template: `<pn-name-form
    [name]="category()?.Name"
    [maxLength]="maxLength"
    [save]="save"
    (saved)="fireRefresh.emit()"
    (cancelled)="cancelEdit.emit()"
  />`,
  host: { class: 'd-block w-100' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageCategoriesComponent {
  readonly category = input<CategoryDto>();
  readonly fireRefresh = output();
  readonly cancelEdit = output();

  protected readonly maxLength = LONGEST_CATEGORY;
  private readonly service = inject(CategoriesService);

  protected readonly save = (Name: string, options?: RequestOptions) => {
    const Id = this.category()?.Id;
    return Id ? this.service.update({ Id, Name }) : this.service.create(Name, options);
  };
}
