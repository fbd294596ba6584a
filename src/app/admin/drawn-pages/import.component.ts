import { ChangeDetectionStrategy, Component } from '@angular/core';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { DrawnPageComponent } from './drawn-page.component';

@Component({
  imports: [DrawnPageComponent, PageHeaderComponent],
  template: '<pn-page-header key="tools.importPeople" /><pn-drawn-page path="Core/Import" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImportComponent {}
