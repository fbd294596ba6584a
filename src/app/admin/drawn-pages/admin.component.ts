import { ChangeDetectionStrategy, Component } from '@angular/core';
import { DrawnPageComponent } from './drawn-page.component';

@Component({
  imports: [DrawnPageComponent],
  template: '<pn-drawn-page path="Admin/Index" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AdminComponent {}
