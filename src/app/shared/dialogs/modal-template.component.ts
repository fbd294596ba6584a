import './dialog-settings';
import '../forms/field-settings';
import { CdkScrollable } from '@angular/cdk/scrolling';
import { Location } from '@angular/common';
import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  OnInit,
  Output,
  ViewChild,
} from '@angular/core';
import { MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { of } from 'rxjs';
import type { LeaveQuestion } from '@app/core/layers/layers';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { LayerDirective } from '../directives/layer.directive';
import { MobileFilterMenuComponent } from '../filter-menu/mobile-filter-menu.component';
import { mayLeaveTypedText, questionOfTypedText } from '../guards/typed-text';
import { IconComponent } from '../icon/icon.component';
import { MobileActionsViewComponent } from '../mobile-action/mobile-actions-view.component';
import { LoadFailureComponent } from '../requests/load-failure.component';
import { DialogAddress } from './dialog-address.service';
import { dialogQuestions } from './dialog-questions';
import { ModalDialogComponent } from './modal-dialog.component';

/** How long the pane takes to change between its two sizes. */
const RESIZE_TIME = 500;

/** The frame of every dialog: fill it with elements marked `title`, `content` and `actions`. */
@Component({
  selector: 'pn-modalTemplate',
  imports: [
    CdkScrollable,
    IconComponent,
    LayerDirective,
    LoadFailureComponent,
    MatDialogTitle,
    MobileActionsViewComponent,
    MobileFilterMenuComponent,
    TranslatePipe,
  ],
  templateUrl: './modal-template.component.html',
  styleUrl: './modal-template.component.scss',
  host: { '[class.spread]': 'isFullscreen', '[class.tall]': '!!minContentHeight' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ModalTemplateComponent implements OnInit {
  /** A back arrow at every width in place of the close button; it emits `onBack`. */
  @Input({ transform: booleanAttribute }) displayBackButton = false;
  /** No arrow that steps back in the history. */
  @Input({ transform: booleanAttribute }) disableBackUrlButton = false;
  /** The close button emits `onclose` and leaves the closing to the page. */
  @Input({ transform: booleanAttribute }) customClose = false;
  @Input() closeBtnCssClass = '';
  @Input() contentCssClass: string | string[] = '';
  @Input({ transform: booleanAttribute }) disableActionsAnimation = false;
  @Input({ transform: booleanAttribute }) hideActions = false;
  @Input({ transform: booleanAttribute }) hideCloseButton = false;
  @Input({ transform: booleanAttribute }) applyMobileUI = true;
  /** Offers the button that spreads the dialog over the window. */
  @Input({ transform: booleanAttribute }) fullscreen = false;
  @Input() minContentHeight?: string;
  @Input() maxContentHeight?: string;

  @Output() readonly onBack = new EventEmitter<void>();
  /** True when the person was asked before typed text is lost. */
  @Output() readonly onclose = new EventEmitter<boolean>();
  @Output() readonly onFullScreenChange = new EventEmitter<boolean>();
  /** Before the dialog is left: a page that listens emits true on the emitter it gets, or false to stay. */
  @Output() readonly beforeLeave = new EventEmitter<EventEmitter<boolean>>();

  isFullscreen = false;
  displayUrlBackButton = false;

  @ViewChild(MobileFilterMenuComponent) private readonly filterMenu?: MobileFilterMenuComponent;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly dialog = inject<MatDialogRef<unknown>>(MatDialogRef);
  private readonly history = inject(Location);
  private readonly previousRoute = inject(PreviousRouteService);
  private readonly address = inject(DialogAddress);

  constructor() {
    dialogQuestions.set(this.element, () => this.question());
  }

  ngOnInit(): void {
    this.displayUrlBackButton = !this.disableBackUrlButton && !!this.address.path('modal', this.previousRoute.getPreviousUrl());
    if (this.fullscreen) this.dialog.addPanelClass('active-transition');
  }

  /** What is typed in an element marked `lost-on-back` is stored only with that step's own button. */
  back(): void {
    const step = this.element.querySelector('[lost-on-back]');
    (step ? mayLeaveTypedText(step) : of(true)).subscribe((leaves) => leaves && this.onBack.emit());
  }

  close(): void {
    const isAsked = !!this.question();
    this.askFirst(() => (this.customClose ? this.onclose.emit(isAsked) : this.closeDialog()));
  }

  /** The step back asks by itself. */
  urlBack(): void {
    if (this.canStepBack()) this.history.back();
    else this.close();
  }

  /** Nothing while no typed text would be lost with the dialog. */
  question(): LeaveQuestion | null {
    if (!this.beforeLeave.observed) return questionOfTypedText(this.element);
    return (answer) => {
      const confirmation = new EventEmitter<boolean>();
      confirmation.subscribe(answer);
      this.beforeLeave.emit(confirmation);
    };
  }

  /** For whatever ends the dialog, or a step inside it that keeps nothing. */
  askFirst(goOn: () => void): void {
    const question = this.question();
    if (question) question((leaves) => leaves && goOn());
    else goOn();
  }

  /** Whoever opened a dialog without an address takes what it closes with for an answer. */
  closeDialog(): void {
    this.dialog.close(this.isRouted ? { clearLocation: true } : undefined);
  }

  /** For pages that have drawn or changed their filter block. */
  updateFilterMenu(): void {
    this.filterMenu?.initFilterMenu();
  }

  /** The pane gets a fixed height for the moment, so that its change of size can be animated. */
  expandWindow(): void {
    const pane = this.element.closest<HTMLElement>('.cdk-overlay-pane')!;
    if (!this.isFullscreen) pane.setAttribute('height-before-expand', `${pane.offsetHeight}px`);
    pane.style.height = pane.getAttribute('height-before-expand')!;
    this.isFullscreen = !this.isFullscreen;
    const change = this.isFullscreen ? 'addPanelClass' : 'removePanelClass';
    setTimeout(() => this.dialog[change]('fullscreen'));
    setTimeout(() => {
      pane.style.height = '';
      this.onFullScreenChange.emit(this.isFullscreen);
    }, RESIZE_TIME);
  }

  private get isRouted(): boolean {
    return this.dialog.componentInstance instanceof ModalDialogComponent;
  }

  private canStepBack(): boolean {
    const mayStep = this.isRouted && !this.customClose && !this.disableBackUrlButton;
    return mayStep && this.previousRoute.isBackEnabled && !!this.address.path('modal');
  }
}
