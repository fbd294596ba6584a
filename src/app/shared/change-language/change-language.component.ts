import { booleanAttribute, ChangeDetectionStrategy, Component, inject, Injector, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';

/**
 * Names the language in use and lets the person choose another. The element around it calls `changeLang`: the dialog is
 * larger than most pages for visitors, so it loads when it is asked for.
 */
@Component({
  selector: 'pn-change-language',
  imports: [IconComponent, TranslatePipe],
  template: `
    @if (isInsideMenu) {
      {{ 'menu.changeLanguage' | translate }}
    } @else {
      <pn-icon icon="globe-americas" />
      {{ 'menu.currentLanguage' | translate }}
    }
  `,
  styles: `
    pn-icon {
      font-size: 1.25rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChangeLanguageComponent {
  /** An entry of the side menu; otherwise a globe with the language's name. */
  @Input({ transform: booleanAttribute }) isInsideMenu = false;
  private readonly injector = inject(Injector);
  private isOpening = false;

  async changeLang(): Promise<void> {
    if (this.isOpening) return;
    this.isOpening = true;
    try {
      const [{ DialogUtilityService }, { LanguageDialogComponent }] = await Promise.all([
        import('../dialogs/dialog-utility.service'),
        import('./language-dialog.component'),
      ]);
      this.injector.get(DialogUtilityService).openDialogInsideZone(LanguageDialogComponent, null, 'md');
    } finally {
      this.isOpening = false;
    }
  }
}
