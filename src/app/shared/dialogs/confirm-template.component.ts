import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { MatDialogActions, MatDialogContent, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';

/** The frame of small dialogs: fill it with elements marked `title`, `content` and `actions`. */
@Component({
  selector: 'confirm-template',
  imports: [MatDialogActions, MatDialogContent, MatDialogTitle, TranslatePipe],
  templateUrl: './confirm-template.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfirmTemplateComponent {
  @Input() showConfirmIcon = true;
  @Input() hideCloseButton = false;
  @Input() dimBackground = false;
  @Output() readonly onClose = new EventEmitter<void>();
}
