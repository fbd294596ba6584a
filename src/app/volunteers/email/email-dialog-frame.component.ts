import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';

/** What the two mail dialogs have around their forms. */
@Component({
  selector: 'pn-email-dialog-frame',
  imports: [MobileActionDirective, ModalTemplateComponent, TranslatePipe],
  template: `
    <pn-modalTemplate #frame displayBackButton minContentHeight="80vh" (onBack)="frame.close()">
      <span title>{{ titleKey() | translate }}</span>
      <div content><ng-content /></div>
      <ng-container actions>
        <button type="button" class="btn btn-light" (click)="dialog.close()">{{ 'common.cancel' | translate }}</button>
        <button type="button" class="btn btn-primary" mobileAction [disabled]="disabled()" (click)="form().requestSubmit()">
          {{ 'common.send' | translate }}
        </button>
      </ng-container>
    </pn-modalTemplate>
  `,
  styles: ':host { display: contents; }',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EmailDialogFrameComponent {
  readonly titleKey = input.required<string>();
  /** The form that Send submits. */
  readonly form = input.required<HTMLFormElement>();
  readonly disabled = input(false);
  protected readonly dialog = inject(MatDialogRef);
}
