import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, output } from '@angular/core';
import { NameFormComponent } from '@app/shared/named-labels/name-form.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { type CategoryDto, LONGEST_CATEGORY } from '../post-records';
import { CategoriesService } from './categories.service';

/** Adds a category, or renames the one that it is given. */
@Component({
  selector: 'pn-manage-categories',
  imports: [NameFormComponent],
  template: `<pn-name-form
    #form
    [name]="category()?.Name"
    [maxLength]="maxLength"
    [isSaving]="requests.isSaving"
    (named)="save($event, form)"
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
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(CategoriesService);

  protected save(Name: string, form: NameFormComponent): void {
    const Id = this.category()?.Id;
    this.requests.save(Id ? this.service.update({ Id, Name }) : this.service.create(Name), () => {
      form.clear();
      this.fireRefresh.emit();
    });
  }
}
