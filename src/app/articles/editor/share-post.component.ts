import { ChangeDetectionStrategy, Component, ElementRef, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Actions } from '@app/core/constants/actions';
import { Globals } from '@app/core/state/globals';
import { joinAddress } from '@app/core/utilities/join-address';
import { FormMenuComponent } from '@app/shared/form-menu/form-menu.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { LinkFieldComponent } from '@app/shared/qr-code/link-field.component';
import { SocialShareComponent } from '@app/shared/social-share/social-share.component';

@Component({
  selector: 'pn-share-post',
  imports: [FormMenuComponent, IconComponent, LinkFieldComponent, MobileActionDirective, SocialShareComponent, TranslatePipe],
  template: `<button
      type="button"
      class="btn btn-outline-primary"
      aria-haspopup="dialog"
      mobileAction="share"
      mostUsed
      (click)="menu.open()"
    >
      <pn-icon icon="share-alt" />{{ 'embed.share' | translate }}
    </button>
    <pn-form-menu #menu [button]="place" [label]="'embed.share' | translate" [width]="400">
      <pn-link-field shareable [label]="'accountSubscription.referralBonus.copyLinkHeader' | translate" [text]="link" />
      <p class="mt-3 mb-2">{{ 'blogPage.orShareThrough' | translate }}</p>
      <pn-social-share [link]="link" />
    </pn-form-menu>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SharePostComponent {
  readonly isPublic = input(false);
  readonly articleIdEncrypted = input.required<string>();
  /** Not the button itself, which a phone hides. */
  protected readonly place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly globals = inject(Globals);

  protected get link(): string {
    const { publicUrl, pageUrl } = Actions.Blog;
    const site = this.globals.currentUserSettingsVm?.FullDomainName ?? '';
    return joinAddress(site, this.isPublic() ? publicUrl : pageUrl, this.articleIdEncrypted());
  }
}
