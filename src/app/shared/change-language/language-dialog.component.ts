import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { Layers } from '@app/core/layers/layers';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { languages } from '@app/core/translate/languages';
import { TranslateService } from '@app/core/translate/translate.service';
import { ModalTemplateComponent } from '../dialogs/modal-template.component';
import { IconComponent } from '../icon/icon.component';
import { MobileActionDirective } from '../mobile-action/mobile-action.directive';

const LANGUAGE = 'lang';

/** All languages of the program, for the person to choose one. */
@Component({
  selector: 'pn-language-dialog',
  imports: [IconComponent, MatButton, MobileActionDirective, ModalTemplateComponent, TranslatePipe],
  templateUrl: './language-dialog.component.html',
  styleUrl: './language-dialog.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LanguageDialogComponent {
  private readonly location = inject(LocationUtility);
  private readonly translate = inject(TranslateService);
  private readonly layers = inject(Layers);
  private readonly dialog = inject(MatDialogRef);
  readonly model = { languages, languagekey: this.translate.getCurrentLanguage() ?? '' };

  setLanguage(code: string): void {
    this.model.languagekey = code;
  }

  changeLanguage(code: string): void {
    this.layers.askBeforeReload(() => void this.startIn(code));
  }

  closeDialog(): void {
    this.dialog.close();
  }

  /** The program starts again in the language; one that the address asks for must not come first again. */
  private async startIn(code: string): Promise<void> {
    await this.translate.setLanguage(code);
    const query = new URLSearchParams(this.location.search);
    if (!query.has(LANGUAGE)) return this.location.reload();
    query.delete(LANGUAGE);
    this.location.href = `${this.location.pathname}?${query}`.replace(/\?$/, '');
  }
}
