import { inject, Injectable } from '@angular/core';
import { NativeApi } from '../native/native-api';
import { environment } from '../settings/environment';
import { WINDOW } from '../settings/window';

/** Shares a page's address: through the phone, or in a browser through the network's own page. */
@Injectable({ providedIn: 'root' })
export class SocialSharingService {
  private readonly social = inject(NativeApi, { optional: true })?.social;
  private readonly window = inject(WINDOW);

  get isAllowShare(): boolean {
    return environment.isNative && !!this.social;
  }

  shareViaFaceBook(link: string): void {
    if (this.isAllowShare) void this.social?.shareViaFacebook('', '', link);
    else this.open(`https://www.facebook.com/sharer/sharer.php?u=${encodeURIComponent(link)}`);
  }

  shareViaTwitter(link: string): void {
    if (this.isAllowShare) void this.social?.shareViaTwitter('', '', link);
    else this.open(`https://twitter.com/share?url=${encodeURIComponent(link)}`);
  }

  /** A mail link carries neither copies nor files. */
  shareViaEmail(
    message = '',
    subject = '',
    to: string[] = [],
    cc: string[] = [],
    bcc: string[] = [],
    files: string[] = [],
  ): void {
    if (this.isAllowShare) void this.social?.shareViaEmail(message, subject, to, cc, bcc, files);
    else
      this.open(
        `mailto:${to.map(encodeURIComponent).join(',')}?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(message)}`,
      );
  }

  private open(address: string): void {
    this.window.open(address, '_blank', 'noopener');
  }
}
