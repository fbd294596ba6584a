import { booleanAttribute, ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { MatDialogActions, MatDialogContent, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';

/** The frame of small dialogs: fill it with elements marked `title`, `content` and `actions`. */
@Component({
  selector: 'confirm-template',
  imports: [IconComponent, MatDialogActions, MatDialogContent, MatDialogTitle, TranslatePipe],
  templateUrl: './confirm-template.component.html',
  styleUrl: './confirm-template.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfirmTemplateComponent {
  @Input({ transform: booleanAttribute }) showConfirmIcon = true;
  @Input({ transform: booleanAttribute }) hideCloseButton = false;
  @Input({ transform: booleanAttribute }) dimBackground = false;
  @Output() readonly onClose = new EventEmitter<void>();
}
