import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DownloadService } from '@app/core/native/download.service';
import { NativeApi } from '@app/core/native/native-api';
import { TranslateService } from '@app/core/translate/translate.service';
import { IconComponent } from '../icon/icon.component';
import { isLink, namesOf, QrCodeData } from './qr-code-data';
import { BORDER, qrPicture } from './qr-picture';

const SIZE = 150;

/** A QR code with its caption; it can be saved as a picture or, in the phone app, shared. */
@Component({
  selector: 'pn-qr-code-content',
  imports: [IconComponent, TranslatePipe],
  templateUrl: './qr-code-content.component.html',
  styleUrl: './qr-code-content.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QRCodeContentComponent {
  readonly data = input.required<QrCodeData>();
  readonly canShare = signal(false);

  protected readonly size = SIZE + 2 * BORDER;
  private readonly value = computed(() => this.data().value);
  protected readonly isLink = computed(() => isLink(this.value()));
  protected readonly picture = computed(() => qrPicture(this.value(), SIZE, BORDER, this.isLink() ? 'medium' : 'low'));

  private readonly social = inject(NativeApi, { optional: true })?.social;
  private readonly download = inject(DownloadService);
  private readonly translate = inject(TranslateService);

  constructor() {
    void this.social?.showShare().then((canShare) => this.canShare.set(canShare));
  }

  downloadQRCode(): void {
    void this.download.save({ fileName: namesOf(this.data()).file, base64Data: this.picture(), saveAsBase64: true });
  }

  shareQRCode(): void {
    // Closing the share sheet without a choice counts as a failure.
    this.social?.share(this.translate.instant('common.QRCode'), namesOf(this.data()).shared, this.picture()).catch(() => {});
  }
}
