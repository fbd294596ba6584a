import { Injectable } from '@angular/core';
import { BaseApiService, type RequestOptions } from '@app/core/data/base-api.service';
import type { CategoryDto } from '../post-records';
import { readerArea } from '../reader-area';

@Injectable({ providedIn: 'root' })
export class CategoriesService extends BaseApiService {
  constructor() {
    super('CategoriesService', () => `${readerArea()}/Categories`);
  }

  list(excludeUnusedCategory = false) {
    return this.getResultData<CategoryDto[] | null>('List', { excludeUnusedCategory });
  }

  create(name: string, options?: RequestOptions) {
    return this.postResult('Create', name, options);
  }

  update(category: CategoryDto) {
    return this.postResult('Update', category);
  }

  delete(id: number) {
    return this.postResult(`Delete/${id}`, null);
  }
}
