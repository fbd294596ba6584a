/*
 * Opens alerts, confirmations, template dialogs, a routed modal and a code scanner from a row of
 * buttons, and marks some buttons as mobile actions. Most buttons call the injected services
 * straight from the template; open and scan cover the cases that need a template reference or a
 * lazily loaded component. What comes back lands in plain fields that the template prints, so the
 * result of an action can be seen on the page itself.
 */
import { ChangeDetectionStrategy, Component, inject, TemplateRef } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatFormField, MatInput, MatLabel } from '@angular/material/input';
import { QrCodeWebService } from '@app/core/native/qr-code-web.service';
import { DialogService } from '../../dialogs/dialog.service';
import { DialogUtilityService } from '../../dialogs/dialog-utility.service';
import { ModalTemplateComponent } from '../../dialogs/modal-template.component';
import { PnModalService } from '../../dialogs/pn-modal.service';
import { MobileFilterMenuComponent } from '../../filter-menu/mobile-filter-menu.component';
import { MobileActionDirective } from '../../mobile-action/mobile-action.directive';
import { MobileActionsViewComponent } from '../../mobile-action/mobile-actions-view.component';

/** Every kind of dialog, and what a phone's title bar does with a page's buttons and filter. */
@Component({
  imports: [
    FormsModule,
    MatFormField,
    MatInput,
    MatLabel,
    MobileActionDirective,
    MobileActionsViewComponent,
    MobileFilterMenuComponent,
    ModalTemplateComponent,
  ],
  template: `
    <div class="d-flex d-lg-none justify-content-end"><mobile-actions-view /><pn-modal /></div>
    <div class="d-flex flex-wrap gap-2 mb-4">
      <button
        type="button"
        class="btn btn-outline-primary"
        (click)="dialogs.openAlertDialog({ msg: 'This file is too large.', msgHintKey: 'common.noAttendee' })"
      >
        Alert
      </button>
      <button
        type="button"
        class="btn btn-outline-primary"
        (click)="dialogs.openDefaultConfirmMsg({ msgKey: 'dialog.confirmDialog.contentMsg' })"
      >
        Confirm
      </button>
      <button type="button" class="btn btn-outline-primary" (click)="open(editor, 'md')">Editor</button>
      <button type="button" class="btn btn-outline-primary" (click)="open(editor, 'lg')">Wide editor</button>
      <button type="button" class="btn btn-outline-primary" (click)="modals.openModal('/Core/Member/Edit/15')">Routed</button>
      <button type="button" class="btn btn-outline-primary" (click)="scan()">Scan</button>
      <button type="button" class="btn btn-outline-primary" mobileAction="export">Export</button>
      <button type="button" class="btn btn-outline-primary" mobileAction="share">Share</button>
    </div>
    <div action-menu-filter class="pn-card mb-3">
      <mat-form-field><mat-label>City</mat-label><input matInput [(ngModel)]="city" /></mat-form-field>
      <button type="button" class="btn btn-primary ms-2" apply-action-btn (click)="applied = city">Apply</button>
    </div>
    <p>Applied: {{ applied }}</p>
    <output>{{ scanned }}</output>

    <ng-template #editor>
      <pn-modalTemplate fullscreen>
        <span title>Edit Mariam Girgis and everything that belongs to her family</span>
        <div content>
          @for (name of fields; track name) {
            <mat-form-field class="w-100"
              ><mat-label>{{ name }}</mat-label
              ><input matInput
            /></mat-form-field>
          }
        </div>
        <ng-container ngProjectAs="[actions]">
          <button type="button" class="btn btn-outline-primary" mobileAction="Add another">Add another</button>
          <button type="button" class="btn btn-primary" mobileAction="Save" mostUsed>Save</button>
        </ng-container>
      </pn-modalTemplate>
    </ng-template>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DialogsGallery {
  /**
   * Public, like modals, because the template calls it directly; the two private services below
   * are used only by scan.
   */
  readonly dialogs = inject(DialogService);
  readonly modals = inject(PnModalService);
  /**
   * Each name becomes one input in the editor dialog and is also its track key, so names must stay
   * unique. The inputs are bound to nothing, so what is typed there is not kept in this class.
   */
  readonly fields = ['First name', 'Second name', 'Mobile', 'E-mail', 'Street', 'City', 'Church', 'Notes', 'Work', 'School'];
  /**
   * Follows the filter input on each keystroke, whereas applied changes only when Apply copies
   * this value over. Typing a city therefore leaves the "Applied:" line as it was until the button
   * is pressed.
   */
  city = '';
  applied = '';
  scanned = '';
  private readonly scanner = inject(QrCodeWebService);
  private readonly utility = inject(DialogUtilityService);

  /**
   * Waits for the scanner's module, then opens the dialog component found in it. If the promise
   * yields nothing, file is falsy, dialog is falsy too, and the optional call below ends the
   * method without opening or changing anything.
   */
  async scan(): Promise<void> {
    const file = await this.scanner.loadScannerComponent;
    const dialog = file && this.utility.openDialog<unknown, string>(file.QrCodeScannerDialogComponent, null, 'md');
    // A dialog closed without a result gives undefined, which becomes an empty string, so
    // cancelling also clears the text of an earlier scan.
    dialog?.afterClosed().subscribe((text) => (this.scanned = text ?? ''));
  }

  /**
   * Both editor buttons pass the same ng-template and differ only in size, 'md' or 'lg'. The
   * template's content is not rendered until it is opened here.
   */
  open(template: TemplateRef<unknown>, size: string): void {
    this.dialogs.openTemplate(template, size);
  }
}
