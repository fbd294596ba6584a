import '../dialogs/dialog-settings';
import '../forms/field-settings';
import { ChangeDetectionStrategy, Component, DOCUMENT, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, RouterLink, RouterLinkActive, RouterOutlet } from '@angular/router';
import { fadeOutLoadingView } from '@app/core/start/loading-view';
import { TranslateService } from '@app/core/translate/translate.service';
import { applyAppColor } from '@app/core/utilities/theme-color';
import { SafePipe } from '../pipes';
import { galleryPages } from './gallery.pages';

/** Church colours that are hard to draw with, beside the service's own. */
const COLORS = ['139EAB', 'F6BF26', '0A2A5E', 'AD1457'];

/** Every shared control in its states, in both directions, on a phone, and in any church's colour. */
@Component({
  selector: 'pn-gallery',
  imports: [RouterLink, RouterLinkActive, RouterOutlet, SafePipe],
  templateUrl: './gallery.component.html',
  styleUrl: './gallery.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class GalleryComponent {
  readonly pages = galleryPages.filter(({ title }) => title);
  readonly colors = COLORS;
  language = 'en';
  /** The page alone, as the phone's frame and the tests see it. */
  isBare = false;
  isPhone = false;
  private readonly document = inject(DOCUMENT);

  constructor() {
    fadeOutLoadingView();
    const translate = inject(TranslateService);
    inject(ActivatedRoute)
      .queryParams.pipe(takeUntilDestroyed())
      .subscribe(({ lang = 'en', color = COLORS[0], bare }) => {
        this.isBare = !!bare;
        this.language = lang;
        translate.use(lang).subscribe(() => translate.switchViewDirection(lang === 'ar'));
        applyAppColor(`#${color}`, this.document);
      });
  }

  get phoneAddress(): string {
    const address = new URL(this.document.location.href);
    address.searchParams.set('bare', '1');
    return address.href;
  }
}
