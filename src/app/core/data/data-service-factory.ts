import { inject, Injectable } from '@angular/core';
import { HttpDataService } from './http-data.service';

@Injectable({ providedIn: 'root' })
export class DataServiceFactory {
  private readonly dataService = inject(HttpDataService);

  getInstance(): HttpDataService {
    return this.dataService;
  }
}
