import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogActions, MatDialogContent, MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '../settings/environment';
import { settings } from '../settings/settings';
import { WINDOW } from '../settings/window';
import { Globals } from '../state/globals';
import { EnforceUpdateService } from './enforce-update.service';

/** Says that there is a newer version. It stays until the person updates. */
@Component({
  selector: 'pn-update-app',
  imports: [MatButton, MatDialogActions, MatDialogContent, MatDialogTitle, TranslatePipe],
  template: `
    <h2 mat-dialog-title class="text-center">{{ 'common.newUpdateAvailable' | translate }}</h2>
    <mat-dialog-content class="text-center">{{ 'common.liveUpdateMessage' | translate }}</mat-dialog-content>
    <mat-dialog-actions [align]="releaseNotes ? 'end' : 'center'">
      @if (releaseNotes) {
        <span class="me-auto" [innerHTML]="'common.releaseNotes' | translate: { url: releaseNotes }"></span>
      }
      <button matButton="filled" cdkFocusInitial (click)="updateNow()">{{ 'common.updateNow' | translate }}</button>
    </mat-dialog-actions>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class UpdateAppComponent {
  /** Members don't follow the program's changes. */
  protected readonly releaseNotes = inject(Globals).memberAccess ? '' : settings.links.releaseNotes;
  private readonly window = inject(WINDOW);
  private readonly enforceUpdate = inject(EnforceUpdateService);
  private readonly dialog = inject(MatDialogRef);

  /** A reload brings new files, but a new phone app comes from its store; where that has none, the person works on with the old one. */
  updateNow(): void {
    if (!environment.isNative) this.window.location.reload();
    else if (!this.enforceUpdate.updateNativeApp()) this.dialog.close();
  }
}
