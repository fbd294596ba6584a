import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogRef } from '@angular/material/dialog';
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
  private readonly dialog = inject(MatDialogRef, { optional: true });
  protected readonly isDialog = !!this.dialog;

  constructor() {
    fadeOutLoadingView();
  }

  setUrl(): void {}

  /** A routed dialog puts its own close here. */
  closeDialog(): void {
    this.dialog?.close();
  }
}
