import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslateService } from '@app/core/translate/translate.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { CardComponent } from './card.component';
import { linkTarget } from './card-addresses';
import { CardType } from './card-enums';
import { CardOpener } from './card-opener';
import type { CardValue } from './card-value';
import { CardViewBase } from './card-view-base';

/** What a card without words of its own is called. */
const KINDS: Partial<Record<CardType, string>> = {
  [CardType.Link]: 'common.link',
  [CardType.Form]: 'common.form',
  [CardType.Blog]: 'blogPage.blog',
  [CardType.Event]: 'schedulePage.eventModalTitle',
};

/** A picture and a text that lead somewhere: the card of a link, a form, an article, an event or a page. */
@Component({
  selector: 'pn-picture-card',
  imports: [CardComponent, IconComponent, SrcDirective],
  template: `
    <pn-card [linked]="isLinked" [textAlignment]="value.textAlignment" (click)="opener.open(value)">
      @if (value.image) {
        <img
          media
          [loading]="isAtTop ? 'eager' : 'lazy'"
          resize
          churchPhoto
          [pnSrc]="value.image"
          [alt]="text || !isLinked ? '' : standIn"
        />
      }
      @if (text) {
        <div class="line">
          @if (badge) {
            <div class="date">
              <b>{{ badge.day }}</b>&ngsp;<small>{{ badge.month }}</small>
            </div>
          }
          <p>
            <bdi>{{ text }}</bdi>
          </p>
          @if (isLinked) {
            <pn-icon class="flip-rtl" icon="angle-right" />
          }
        </div>
      }
    </pn-card>
  `,
  styleUrls: ['./cards.scss', './picture-card.component.scss'],
  providers: [CardOpener],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PictureCardComponent extends CardViewBase {
  protected readonly opener = inject(CardOpener);
  private readonly translate = inject(TranslateService);
  protected text = '';
  protected standIn = '';
  protected isLinked = true;
  protected badge?: { day: string; month: string };

  override setValue({ type, name, title, description, link, image, date }: CardValue): void {
    this.standIn = link || this.translate.instant((type && KINDS[type]) ?? 'common.seeMore');
    // With neither words nor a picture the card would be an empty box.
    this.text = name || title || description || (image ? '' : this.standIn);
    this.isLinked = type !== CardType.Link || !!linkTarget(link);
    this.badge = date ? this.badgeOf(date) : undefined;
  }

  private badgeOf(date: string): { day: string; month: string } {
    const months = new Intl.DateTimeFormat(this.translate.getCurrentLanguage() ?? 'en', { month: 'long' });
    return { day: date.slice(8, 10), month: `${months.format(new Date(`${date.slice(0, 10)}T12:00`))} ${date.slice(0, 4)}` };
  }
}
