import {
  AfterViewInit,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  Output,
} from '@angular/core';
import { MatDialogActions, MatDialogContent, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';

let count = 0;

/** The frame of small dialogs: fill it with elements marked `title`, `content` and `actions`. */
@Component({
  selector: 'confirm-template',
  imports: [IconComponent, MatDialogActions, MatDialogContent, MatDialogTitle, TranslatePipe],
  templateUrl: './confirm-template.component.html',
  styleUrl: './confirm-template.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ConfirmTemplateComponent implements AfterViewInit {
  @Input({ transform: booleanAttribute }) showConfirmIcon = true;
  @Input({ transform: booleanAttribute }) hideCloseButton = false;
  @Input({ transform: booleanAttribute }) dimBackground = false;
  @Output() readonly onClose = new EventEmitter<void>();
  protected readonly id = `question-${++count}`;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Both are read as the dialog opens. When it is a template of another dialog, the kit gives the title to that one. */
  ngAfterViewInit(): void {
    const dialog = this.element.closest('mat-dialog-container');
    dialog?.setAttribute('aria-labelledby', this.element.querySelector('h2')!.id);
    // In Firefox only the button is heard that gets the focus.
    const told = this.element.querySelector('button[cdkFocusInitial]') ?? dialog;
    told?.setAttribute('aria-describedby', this.id);
  }
}
