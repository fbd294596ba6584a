import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay, ConnectedPosition } from '@angular/cdk/overlay';
import { ChangeDetectionStrategy, Component, input, output, signal } from '@angular/core';

const POSITIONS = (['bottom', 'top'] as const).flatMap((originY) =>
  (['end', 'start'] as const).map((side): ConnectedPosition => ({
    originX: side,
    overlayX: side,
    originY,
    overlayY: originY === 'top' ? 'bottom' : 'top',
    offsetY: originY === 'top' ? -4 : 4,
  })),
);

/** A small form that opens at its button. The kit's menu can't hold one: it takes the typed keys, and Tab closes it. */
@Component({
  selector: 'pn-form-menu',
  imports: [CdkConnectedOverlay, CdkTrapFocus],
  template: `
    <ng-template
      cdkConnectedOverlay
      cdkConnectedOverlayHasBackdrop
      cdkConnectedOverlayPush
      cdkConnectedOverlayBackdropClass="cdk-overlay-transparent-backdrop"
      [cdkConnectedOverlayOrigin]="button()"
      [cdkConnectedOverlayPositions]="positions"
      [cdkConnectedOverlayViewportMargin]="8"
      [cdkConnectedOverlayOpen]="isOpen()"
      (backdropClick)="close()"
      (detach)="close()"
    >
      <div
        class="panel"
        role="dialog"
        cdkTrapFocus
        cdkTrapFocusAutoCapture
        [attr.aria-label]="label()"
        [style.width.px]="width()"
      >
        <ng-content />
      </div>
    </ng-template>
  `,
  styles: `
    :host {
      display: contents;
    }
    .panel {
      max-width: calc(100vw - 2 * var(--space-3));
      padding: var(--space-3);
      border: 1px solid var(--line);
      border-radius: var(--corner-m);
      background: var(--surface);
      box-shadow: var(--shadow-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormMenuComponent {
  readonly button = input.required<HTMLElement>();
  readonly label = input.required<string>();
  readonly width = input.required<number>();
  readonly closed = output<void>();
  readonly isOpen = signal(false);
  protected readonly positions = POSITIONS;

  open(): void {
    this.isOpen.set(true);
  }

  close(): void {
    if (!this.isOpen()) return;
    this.isOpen.set(false);
    this.closed.emit();
  }
}
