import { ChangeDetectionStrategy, Component, ElementRef, EventEmitter, Input, OnInit, Output, ViewChild, inject } from '@angular/core';
import { MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { BaseComponent } from '@app/core/base/base-component';
import { TranslatePipe } from '@ngx-translate/core';

/** The frame of every dialog: fill it with elements marked `title`, `content` and `actions`. */
@Component({
  selector: 'pn-modalTemplate',
  imports: [MatDialogTitle, TranslatePipe],
  templateUrl: './modal-template.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ModalTemplateComponent extends BaseComponent implements OnInit {
  /** A back arrow at every width in place of the close button; it emits `onBack`. */
  @Input() displayBackButton = false;
  /** No arrow that steps back in the history. */
  @Input() disableBackUrlButton = false;
  /** The close button emits `onclose` and leaves the closing to the page. */
  @Input() customClose = false;
  @Input() closeBtnCssClass = '';
  @Input() contentCssClass: string | string[] = '';
  @Input() disableActionsAnimation = false;
  @Input() hideActions = false;
  @Input() hideCloseButton = false;
  @Input() applyMobileUI = true;
  /** Offers the button that spreads the dialog over the window. */
  @Input() fullscreen = false;
  @Input() minContentHeight?: string;
  @Input() maxContentHeight?: string;
  /** Accepted from older pages; the frame sizes itself. */
  @Input() resizeModal?: unknown;
  @Input() height?: unknown;

  @Output() readonly onBack = new EventEmitter<void>();
  @Output() readonly onclose = new EventEmitter<void>();
  @Output() readonly onFullScreenChange = new EventEmitter<boolean>();
  /** Before a step back: a page that listens emits true on the emitter it gets, or does nothing to stay. */
  @Output() readonly beforeLeave = new EventEmitter<EventEmitter<boolean>>();

  isFullscreen = false;
  displayUrlBackButton = false;

  @ViewChild('content', { static: true }) private readonly content!: ElementRef<HTMLElement>;
  private readonly dialog = inject<MatDialogRef<unknown>>(MatDialogRef);
  private readonly confirmation = new EventEmitter<boolean>();

  constructor() {
    super('ModalTemplateComponent');
  }

  get dialogContent(): HTMLElement {
    return this.content.nativeElement;
  }

  ngOnInit(): void {
    this.confirmation.subscribe((leaves) => leaves && this.close());
  }

  back(): void {
    this.onBack.emit();
  }

  close(): void {
    if (this.customClose) this.onclose.emit();
    else this.closeDialog();
  }

  urlBack(): void {
    if (this.beforeLeave.observed) this.beforeLeave.emit(this.confirmation);
    else this.confirmation.emit(true);
  }

  closeDialog(): void {
    this.dialog.close({ clearLocation: true });
  }
}
