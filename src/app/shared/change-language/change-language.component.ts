import { booleanAttribute, ChangeDetectionStrategy, Component, inject, Input, TemplateRef, ViewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Layers } from '@app/core/layers/layers';
import { languages } from '@app/core/translate/languages';
import { TranslateService } from '@app/core/translate/translate.service';
import { DialogService } from '../dialogs/dialog.service';
import { ModalTemplateComponent } from '../dialogs/modal-template.component';
import { IconComponent } from '../icon/icon.component';
import { MobileActionDirective } from '../mobile-action/mobile-action.directive';

const LANGUAGE = 'lang';

/** Names the language in use and lets the person choose another. The element around it calls `changeLang`. */
@Component({
  selector: 'pn-change-language',
  imports: [IconComponent, MatButton, MobileActionDirective, ModalTemplateComponent, TranslatePipe],
  templateUrl: './change-language.component.html',
  styleUrl: './change-language.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChangeLanguageComponent extends BaseComponent {
  /** An entry of the side menu; otherwise a globe with the language's name. */
  @Input({ transform: booleanAttribute }) isInsideMenu = false;
  model = this.initModel();

  @ViewChild('dialog', { static: true }) private readonly template!: TemplateRef<unknown>;
  private readonly translate = inject(TranslateService);
  private readonly dialogs = inject(DialogService);
  private readonly layers = inject(Layers);
  private dialog?: MatDialogRef<unknown>;

  constructor() {
    super('ChangeLanguageComponent');
  }

  initModel() {
    return { languages, languagekey: '' };
  }

  changeLang(): void {
    this.model.languagekey = this.translate.getCurrentLanguage() ?? '';
    this.dialog = this.dialogs.openTemplate(this.template, 'md');
  }

  setLanguage(code: string): void {
    this.model.languagekey = code;
  }

  changeLanguage(code: string): void {
    this.layers.askBeforeReload(() => void this.startIn(code));
  }

  closeDialog(): void {
    this.dialog?.close();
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
