import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogActions, MatDialogClose, MatDialogContent, MatDialogTitle } from '@angular/material/dialog';

export interface AlertButton {
  text: string;
  handler?: () => unknown;
}

export interface AlertPrompt {
  header: string;
  message?: string;
  buttons: AlertButton[];
}

/** A question in the manner of the phone's own. */
@Component({
  selector: 'pn-alert-prompt',
  imports: [MatDialogActions, MatDialogClose, MatDialogContent, MatDialogTitle],
  template: `
    <h2 mat-dialog-title>{{ prompt.header }}</h2>
    @if (prompt.message) {
      <mat-dialog-content>{{ prompt.message }}</mat-dialog-content>
    }
    <mat-dialog-actions align="end" class="gap-1">
      @for (button of prompt.buttons; track $index; let last = $last) {
        <button
          type="button"
          class="btn text-nowrap"
          [class]="last ? 'btn-primary' : 'btn-link'"
          mat-dialog-close
          (click)="button.handler?.()"
        >
          {{ button.text }}
        </button>
      }
    </mat-dialog-actions>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AlertPromptComponent {
  readonly prompt = inject<AlertPrompt>(MAT_DIALOG_DATA);
}
