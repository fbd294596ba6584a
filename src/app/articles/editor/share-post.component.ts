import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { MatInputModule } from '@angular/material/input';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { Globals } from '@app/core/state/globals';
import { joinAddress } from '@app/core/utilities/join-address';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { CopyQrComponent } from '@app/shared/qr-code/copy-qr.component';
import { SocialShareComponent } from '@app/shared/social-share/social-share.component';

@Component({
  selector: 'pn-share-post',
  imports: [
    CopyQrComponent,
    IconComponent,
    MatInputModule,
    MatMenuModule,
    MobileActionDirective,
    SocialShareComponent,
    TranslatePipe,
  ],
  template: `<button type="button" class="btn btn-outline-primary" mobileAction="share" mostUsed [matMenuTriggerFor]="menu">
      <pn-icon icon="share-alt" />{{ 'embed.share' | translate }}
    </button>
    <mat-menu #menu="matMenu" xPosition="before">
      <!-- The menu stays open while its field and buttons are used. -->
      <div class="p-3" role="none" (click)="$event.stopPropagation()" (keydown.tab)="$event.stopPropagation()">
        <label for="article-link">{{ 'accountSubscription.referralBonus.copyLinkHeader' | translate }}</label>
        <div class="d-flex align-items-center gap-1 my-2">
          <mat-form-field class="flex-fill" subscriptSizing="dynamic">
            <textarea #field id="article-link" matInput readonly dir="ltr" rows="3" [value]="link"></textarea>
          </mat-form-field>
          <pn-copy-qr isShareIconVisible [link]="field" />
        </div>
        <p class="mb-2">{{ 'blogPage.orShareThrough' | translate }}</p>
        <pn-social-share [link]="link" />
      </div>
    </mat-menu>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SharePostComponent {
  readonly isPublic = input(false);
  readonly articleIdEncrypted = input.required<string>();
  private readonly globals = inject(Globals);

  protected get link(): string {
    const { publicUrl, pageUrl } = Actions.Blog;
    const site = this.globals.currentUserSettingsVm?.FullDomainName ?? '';
    return joinAddress(site, this.isPublic() ? publicUrl : pageUrl, this.articleIdEncrypted());
  }
}
