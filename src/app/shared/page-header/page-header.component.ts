import { ChangeDetectionStrategy, Component, inject, Input, OnChanges, OnDestroy, OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { BaseComponent } from '@app/core/base/base-component';
import { ContentTitleService } from '@app/core/navigation/content-title.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { ModalCommunication } from '../dialogs/modal-communication';

/** Gives the page its title in the shell's header. */
@Component({ selector: 'pn-page-header', template: '', host: { hidden: '' }, changeDetection: ChangeDetectionStrategy.Eager })
export class PageHeaderComponent extends BaseComponent implements OnInit, OnChanges, OnDestroy {
  /** A translation key. */
  @Input() key = '';
  /** A title that is translated already; it wins over `key`. */
  @Input() pageTitle?: string | null = '';
  /** The title follows the navigation, which sets one of its own, by so many milliseconds. */
  @Input() timer = 150;

  private readonly titles = inject(ContentTitleService);
  private readonly translate = inject(TranslateService);
  private readonly dialogClosed = inject(ModalCommunication).modalClosingFinishedAnnounced$.pipe(takeUntilDestroyed());
  private waiting?: ReturnType<typeof setTimeout>;

  ngOnInit(): void {
    this.send();
    // On phones a dialog puts its own title into the header.
    if (this.isMobile() || this.isIpadPortrait()) this.dialogClosed.subscribe(() => this.send());
  }

  ngOnChanges(): void {
    this.send();
  }

  /** A page that is left at once must not title the next one. */
  ngOnDestroy(): void {
    clearTimeout(this.waiting);
  }

  private send(): void {
    const headerText = this.pageTitle?.trim() ? this.pageTitle : this.key ? this.translate.instant(this.key) : '';
    clearTimeout(this.waiting);
    this.waiting = setTimeout(() => this.titles.changeTitle({ headerText, isFirstLoad: false, internalId: '' }), this.timer);
  }
}
