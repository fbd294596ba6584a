import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { fadeOutLoadingView } from './loading-view';

/** Stands in for a feature that has no page yet, as a page or as a dialog. */
@Component({
  selector: 'pn-not-built-yet',
  imports: [MatButton, TranslatePipe],
  template: `
    <div class="d-flex flex-column align-items-center gap-3 p-5 text-center">
      <span>{{ 'common.notBuiltYet' | translate }}</span>
      @if (isDialog) {
        <button matButton="tonal" (click)="closeDialog()">{{ 'common.close' | translate }}</button>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class NotBuiltYetComponent {
  protected isDialog = false;

  constructor() {
    fadeOutLoadingView();
  }

  /** Only the dialog that shows this component calls it, before the first drawing. */
  setUrl(): void {
    this.isDialog = true;
  }

  closeDialog(): void {}
}
