import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { BaseComponent } from '../base/base-component';

@Component({
  selector: 'app-root',
  imports: [RouterOutlet],
  template: `<div class="app-page"><router-outlet /><router-outlet name="modal" /><router-outlet name="extraModal" /></div>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AppComponent extends BaseComponent {
  constructor() {
    super('AppComponent');
  }
}
