import './dialog-settings';
import '../forms/field-settings';
import { CdkScrollable } from '@angular/cdk/scrolling';
import { Location } from '@angular/common';
import {
  AfterViewInit,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  NgZone,
  OnChanges,
  OnDestroy,
  OnInit,
  Output,
  SimpleChanges,
  ViewChild,
} from '@angular/core';
import { MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { of } from 'rxjs';
import { Layers, type LeaveQuestion } from '@app/core/layers/layers';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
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
    LoadFailureComponent,
    MatDialogTitle,
    MobileActionsViewComponent,
    MobileFilterMenuComponent,
    TranslatePipe,
  ],
  templateUrl: './modal-template.component.html',
  styleUrl: './modal-template.component.scss',
  host: { '[class.spread]': 'isFullscreen' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ModalTemplateComponent implements OnInit, OnChanges, OnDestroy, AfterViewInit {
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
  @Output() readonly onclose = new EventEmitter<void>();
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
  private readonly layers = inject(Layers);
  private closeStep?: () => void;

  constructor() {
    inject(NgZone).runOutsideAngular(() => this.element.addEventListener('keydown', keepLetter));
  }

  ngOnInit(): void {
    this.displayUrlBackButton = !this.disableBackUrlButton && !!this.address.path('modal', this.previousRoute.getPreviousUrl());
  }

  /** A step inside the dialog is left before the dialog is. */
  ngOnChanges({ displayBackButton }: SimpleChanges<ModalTemplateComponent>): void {
    if (!displayBackButton) return;
    this.closeStep?.();
    const isOpen = () => this.displayBackButton;
    this.closeStep = this.displayBackButton ? this.layers.add({ isOpen, back: () => this.back() }) : undefined;
  }

  ngOnDestroy(): void {
    this.closeStep?.();
  }

  ngAfterViewInit(): void {
    dialogQuestions.set(this.element, () => this.question());
    if (this.fullscreen) setTimeout(() => this.dialog.addPanelClass('active-transition'));
  }

  /** What is typed in an element marked `lost-on-back` is stored only with that step's own button. */
  back(): void {
    const step = this.element.querySelector('[lost-on-back]');
    (step ? mayLeaveTypedText(step) : of(true)).subscribe((leaves) => leaves && this.onBack.emit());
  }

  close(): void {
    this.askFirst(() => this.closeNow());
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
    const pane = this.pane;
    if (!pane) return;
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

  private closeNow(): void {
    if (this.customClose) this.onclose.emit();
    else this.closeDialog();
  }

  private get isRouted(): boolean {
    return this.dialog.componentInstance instanceof ModalDialogComponent;
  }

  private canStepBack(): boolean {
    const mayStep = this.isRouted && !this.customClose && !this.disableBackUrlButton;
    return mayStep && this.previousRoute.isBackEnabled && !!this.address.path('modal');
  }

  private get pane(): HTMLElement | null {
    return this.element.closest('.cdk-overlay-pane');
  }
}

/** The kit listens on the body for Escape, and has the whole page checked anew for every key that gets there. */
function keepLetter(event: KeyboardEvent): void {
  const isInField = event.target instanceof HTMLTextAreaElement || event.target instanceof HTMLInputElement;
  // A browser that fills in a form by itself sends this event without a key.
  if (isInField && event.key?.length === 1 && !event.ctrlKey && !event.metaKey) event.stopPropagation();
}
