import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';
import { CardComponent } from './card.component';
import { linkTarget } from './card-addresses';
import type { CardValue } from './card-value';
import { CardViewBase } from './card-view-base';
import { SOCIAL_SITES } from './social-sites';

/** A round button for each of the church's links; the builder shows all that there could be. */
@Component({
  selector: 'pn-social-media-card',
  imports: [CardComponent, IconComponent, TranslatePipe],
  template: `
    @if (links.length) {
      <pn-card>
        <div class="d-flex flex-wrap justify-content-center gap-2">
          @for (link of links; track link.label) {
            <a target="_blank" rel="noopener" [href]="link.address" [title]="link.label | translate" [style.color]="link.color">
              <pn-icon [icon]="link.icon" />
            </a>
          }
        </div>
      </pn-card>
    }
  `,
  styles: `
    a {
      display: grid;
      place-items: center;
      width: 50px;
      height: 50px;
      border-radius: 50%;
      background: var(--surface-soft);
      font-size: var(--text-xxl);
      transition: background-color var(--quick);

      &:hover {
        background: var(--line);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SocialMediaCardComponent extends CardViewBase {
  protected links: ((typeof SOCIAL_SITES)[number] & { address: string })[] = [];

  override setValue(value: CardValue): void {
    const links = SOCIAL_SITES.map((site) => ({ ...site, address: linkTarget(value[site.name]) }));
    this.links = links.filter(({ address }) => address || this.isInBuilder);
  }
}
