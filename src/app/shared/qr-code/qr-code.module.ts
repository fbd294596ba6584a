import { NgModule } from '@angular/core';
import { CopyLinkDirective } from './copy-link.directive';
import { CopyQrComponent } from './copy-qr.component';
import { QRCodeDirective } from './qr-code.directive';
import { QRCodeContentComponent } from './qr-code-content.component';

const pieces = [CopyLinkDirective, CopyQrComponent, QRCodeContentComponent, QRCodeDirective];

/** Not a part of the shared module, so that the encoder loads only with the screens that show a code. */
@NgModule({ imports: pieces, exports: pieces })
export class QrCodeModule {}
