import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  inject,
  Injector,
  Input,
  OnChanges,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SidewaysDirective } from '@app/shared/layout/sideways.directive';

/** Cards in columns of two that scroll sideways, with buttons while there are more than fit. */
@Component({
  selector: 'pn-card-strip',
  imports: [IconComponent, SidewaysDirective, TranslatePipe],
  template: `<div pnSideways #strip="pnSideways" class="strip"><ng-content /></div>
    @if (strip.hasBefore() || strip.hasAfter()) {
      <div class="d-flex justify-content-end gap-2 mt-2">
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'elections.previousCards' | translate"
          [disabled]="!strip.hasBefore()"
          (click)="strip.page(-1)"
        >
          <pn-icon class="flip-rtl" icon="chevron-left" />
        </button>
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'elections.nextCards' | translate"
          [disabled]="!strip.hasAfter()"
          (click)="strip.page(1)"
        >
          <pn-icon class="flip-rtl" icon="chevron-right" />
        </button>
      </div>
    }`,
  styleUrl: './card-strip.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CardStripComponent implements OnChanges {
  /** The strip goes back to its beginning when it changes. */
  @Input({ required: true }) cardCount = 0;

  private readonly strip = viewChild.required(SidewaysDirective);
  private readonly injector = inject(Injector);

  ngOnChanges(): void {
    afterNextRender(() => this.strip().toStart(), { injector: this.injector });
  }
}
