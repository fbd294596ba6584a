import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SocialSharingService } from '@app/core/scripts/social-sharing.service';
import { IconComponent } from '../icon/icon.component';

/** Passes a link on. */
@Component({
  selector: 'pn-social-share',
  imports: [IconComponent, TranslatePipe],
  template: `
    <button type="button" class="btn facebook" (click)="sharing.shareViaFaceBook(link)">
      <pn-icon [icon]="['facebook-f', 'b']" />Facebook
    </button>
    <button type="button" class="btn twitter" (click)="sharing.shareViaTwitter(link)">
      <pn-icon [icon]="['twitter', 'b']" />Twitter
    </button>
    <button type="button" class="btn btn-primary" (click)="sharing.shareViaEmail(link, 'Verezezo')">
      <pn-icon [icon]="['envelope', 'l']" />{{ 'common.Email' | translate }}
    </button>
  `,
  styleUrl: './social-share.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SocialShareComponent {
  @Input() link = '';
  protected readonly sharing = inject(SocialSharingService);
}
