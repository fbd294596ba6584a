import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DOCUMENT, inject, Input, signal, TemplateRef } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { BasePageComponent } from '@app/core/base/base-page-component';
import { ContentTitleService, PageTitle } from '@app/core/navigation/content-title.service';
import { WINDOW } from '@app/core/settings/window';
import { WindowWidth } from '@app/core/window/window-width';
import { InternalIdHelpDirective } from '@app/shared/directives/help.directives';
import { IconComponent } from '@app/shared/icon/icon.component';

/** The page's title in the header, and what the page adds to it. */
@Component({
  selector: 'pn-content-title',
  imports: [IconComponent, InternalIdHelpDirective, NgTemplateOutlet, TranslatePipe],
  template: `
    @if (isNarrow && customTitle) {
      <h1>{{ customTitle }}</h1>
    } @else {
      @if (title() && !(isNarrow && additionalTitleTemplate)) {
        <h1 dir="auto">{{ title() }}</h1>
      }
      @if (helpCode()) {
        <button
          type="button"
          class="help"
          [data-internalid]="helpCode()"
          [title]="'common.help' | translate"
          [attr.aria-label]="'common.help' | translate"
        >
          <pn-icon icon="question-circle" />
        </button>
      }
      <ng-container [ngTemplateOutlet]="additionalTitleTemplate" />
    }
  `,
  styleUrl: './content-title.component.scss',
  host: { '[class.narrow]': 'isNarrow' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ContentTitleComponent extends BasePageComponent {
  @Input() customTitle = '';
  protected readonly title = signal('');
  protected readonly helpCode = signal('');
  protected additionalTitleTemplate: TemplateRef<unknown> | null = null;

  private readonly width = inject(WindowWidth);
  private readonly document = inject(DOCUMENT);
  private readonly window = inject<Window & { updateFilterMenu?: () => void }>(WINDOW);

  constructor() {
    super();
    const titles = inject(ContentTitleService);
    titles.contentTitleChanged$.pipe(takeUntilDestroyed()).subscribe((title) => this.show(title));
    titles.addtionalTitleChanged$
      .pipe(takeUntilDestroyed())
      .subscribe((template) => (this.additionalTitleTemplate = this.isInMemberArea ? null : template));
  }

  protected get isNarrow(): boolean {
    return this.width.isNarrowFor('title');
  }

  /** The menu's first drawing knows a title only for its own pages; the others name themselves. */
  private show({ headerText, internalId, isFirstLoad }: PageTitle): void {
    if (isFirstLoad && !headerText) return;
    if (!isFirstLoad && !this.isOn('/quickattendance')) this.additionalTitleTemplate = null;
    this.title.set(headerText);
    this.helpCode.set(internalId);
    this.updatePageTitle(headerText, this.document);
    this.window.updateFilterMenu?.();
  }

  private get isInMemberArea(): boolean {
    return this.getCurrentPageUrl().toLowerCase().startsWith('/member');
  }

  private isOn(path: string): boolean {
    return this.getCurrentPageUrl().toLowerCase().includes(path);
  }
}
