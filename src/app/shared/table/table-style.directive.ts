import { Directive, ElementRef, inject, Input, OnDestroy, OnInit } from '@angular/core';
import { ScreenWidth } from '@app/core/constants/limits';
import { WINDOW } from '@app/core/settings/window';
import { FreeHeightService, FreeRoom } from '../layout/free-height.service';

/** Keeps a table's body within the free height, so that its pager stays in view and its rows scroll inside. */
@Directive({ selector: '[pn-table-style]' })
export class TableStyleDirective implements OnInit, OnDestroy {
  @Input() ignoreHeight = false;
  /** On wide windows the share of the height to reach down to, such as "3:4". */
  @Input() height?: string;

  private readonly body = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly window = inject(WINDOW);
  private readonly freeHeight = inject(FreeHeightService);
  private stop?: () => void;

  ngOnInit(): void {
    if (this.ignoreHeight) return;
    const pager = this.body.nextElementSibling as HTMLElement;
    this.stop = this.freeHeight.watch(this.body, (room) => this.limit(room), { below: pager });
  }

  ngOnDestroy(): void {
    this.stop?.();
  }

  private limit({ top, bottom }: FreeRoom): void {
    this.body.style.setProperty('--space-above-table', `${top}px`);
    this.body.style.setProperty('--max-height-content', `${bottom * this.share()}px`);
  }

  private share(): number {
    const [part, whole] = (this.height ?? '').split(':').map(Number);
    return part && whole && this.window.innerWidth > ScreenWidth.bootstrapTabletView ? part / whole : 1;
  }
}
