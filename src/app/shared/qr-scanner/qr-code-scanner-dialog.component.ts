import {
  AfterViewInit,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  OnDestroy,
  signal,
  ViewChild,
} from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfirmTemplateComponent } from '../dialogs/confirm-template.component';
import type { HeldCode } from './code-scanner';
import { createQrReader } from './qr-reader';

/** Between two looks at the camera's picture. */
const PAUSE = 150;
/** A code that was just read counts again once so many looks in a row haven't seen it. */
const LOOKS_WITHOUT = 10;

/** Scans a QR code with the browser's camera and closes with its text, or with nothing when the person gives up. */
@Component({
  selector: 'pn-qr-code-scanner-dialog',
  imports: [ConfirmTemplateComponent, TranslatePipe],
  template: `
    <confirm-template [showConfirmIcon]="false" (onClose)="dialog.close()">
      <ng-container ngProjectAs="[title]">{{ 'qrScanner.title' | translate }}</ng-container>
      <div content>
        @if (isRefused()) {
          <p role="alert">{{ 'qrScanner.noCamera' | translate }}</p>
        }
        <video #video muted playsinline [hidden]="isRefused()"></video>
      </div>
      <button actions type="button" class="btn btn-outline-primary" (click)="dialog.close()">
        {{ 'dialog.cancel' | translate }}
      </button>
    </confirm-template>
  `,
  styles: `
    video {
      width: 100%;
      aspect-ratio: 4 / 3;
      border-radius: var(--corner-m);
      background: var(--surface-soft);
      object-fit: cover;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class QrCodeScannerDialogComponent implements AfterViewInit, OnDestroy {
  readonly dialog = inject<MatDialogRef<QrCodeScannerDialogComponent, string>>(MatDialogRef);
  readonly isRefused = signal(false);
  @ViewChild('video') private readonly video!: ElementRef<HTMLVideoElement>;
  private readonly data = inject<HeldCode | null>(MAT_DIALOG_DATA, { optional: true });
  private camera?: MediaStream;
  private isDone = false;

  async ngAfterViewInit(): Promise<void> {
    try {
      await this.scan(this.video.nativeElement);
    } catch {
      this.isRefused.set(true);
    }
  }

  ngOnDestroy(): void {
    this.isDone = true;
    this.stopCamera();
    // Safari's engine keeps the picture of a closed camera for long otherwise: in a queue, one more with each card.
    this.video.nativeElement.srcObject = null;
  }

  private async scan(video: HTMLVideoElement): Promise<void> {
    this.camera = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } });
    // The person may have closed the dialog while the browser asked for the camera.
    if (this.isDone) return this.stopCamera();
    video.srcObject = this.camera;
    await video.play();
    const reader = await createQrReader();
    let looksWithout = 0;
    while (!this.isDone) {
      const [code] = await reader.detect(video);
      const isStillHeld = code?.rawValue === this.data?.justRead && looksWithout < LOOKS_WITHOUT;
      if (code && !isStillHeld) return this.dialog.close(code.rawValue);
      looksWithout = code ? 0 : looksWithout + 1;
      await new Promise((resolve) => setTimeout(resolve, PAUSE));
    }
  }

  private stopCamera(): void {
    this.camera?.getTracks().forEach((track) => track.stop());
  }
}
