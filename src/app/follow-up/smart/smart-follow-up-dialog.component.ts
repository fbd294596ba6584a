import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { FollowUpType } from '../records/follow-up-records';
import type { OfferAnswer, SmartFollowUpData } from './smart-follow-up-data';

/** Asks whether the call or text of a moment ago shall be kept as a follow-up. */
@Component({
  imports: [IconComponent, MatDialogTitle, SrcDirective, TranslatePipe],
  template: `<button
      type="button"
      class="icon-button align-self-end"
      [attr.aria-label]="'common.close' | translate"
      (click)="dialog.close()"
    >
      <pn-icon icon="times" />
    </button>
    <img alt="" [pnSrc]="contact.photoPath" />
    <h2 mat-dialog-title>
      {{ (wasCall ? 'smartFollowUp.youJustCalled' : 'smartFollowUp.youJustTexted') | translate }}
      <b class="d-block" dir="auto">{{ contact.fullName }}</b>
    </h2>
    <p>{{ 'smartFollowUp.smartFollowUpDesc' | translate }}</p>
    <button type="button" class="btn btn-primary" cdkFocusInitial (click)="dialog.close('yes')">
      <pn-icon icon="handshake" />{{ 'smartFollowUp.yesAddToFollowUp' | translate }}
    </button>
    <button type="button" class="btn btn-outline-primary" (click)="dialog.close()">
      {{ 'smartFollowUp.noDismiss' | translate }}
    </button>
    <button type="button" class="btn btn-link" (click)="dialog.close('never')">
      {{ 'smartFollowUp.dontShowAgain' | translate }}
    </button>`,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--space-2);
      padding: var(--space-3) var(--space-4);
      overflow-y: auto;
      text-align: center;
    }
    img {
      flex: none;
      align-self: center;
      inline-size: 150px;
      block-size: 150px;
      border-radius: var(--corner-full);
      object-fit: cover;
    }
    h2[mat-dialog-title] {
      padding: 0;
      font-size: var(--text-l);
      font-weight: 400;
      text-align: center;
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SmartFollowUpDialogComponent {
  protected readonly contact = inject<SmartFollowUpData>(MAT_DIALOG_DATA);
  protected readonly dialog = inject<MatDialogRef<unknown, OfferAnswer>>(MatDialogRef);
  protected readonly wasCall = this.contact.followUpType === FollowUpType.Phone;
}
