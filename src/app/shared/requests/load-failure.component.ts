import { ChangeDetectionStrategy, Component, ElementRef, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';
import { LostAnswers } from './lost-answers';

/**
 * The notice at the head of every page and dialog. It shows while something there could not be loaded, or when a save got no
 * answer.
 */
@Component({
  selector: 'pn-load-failure',
  imports: [IconComponent, TranslatePipe],
  template: `@if (missing; as missing) {
      <div class="notice" role="alert" [class.whole]="missing.isWhole">
        <pn-icon icon="exclamation-circle" />
        <p>
          <b>{{ 'common.notLoaded' | translate }}</b> {{ 'common.loadsWithConnection' | translate }}
        </p>
        <button type="button" class="btn btn-outline-primary" [attr.aria-disabled]="missing.isTrying" (click)="tryAgain()">
          @if (missing.isTrying) {
            <pn-icon icon="spinner" [spin]="true" />
          }
          {{ 'common.tryAgain' | translate }}
        </button>
      </div>
    }
    @if (lost.saves.get(element); as text) {
      <div class="notice" role="alert">
        <pn-icon icon="exclamation-circle" />
        <p>{{ text | translate }}</p>
        <button type="button" class="btn btn-outline-primary" (click)="lost.saves.delete(element)">
          {{ 'common.ok' | translate }}
        </button>
      </div>
    }`,
  styleUrl: './load-failure.component.scss',
  // The global styles use these classes to hide parts of the page or dialog around the notice.
  host: { '[class.not-loaded]': '!!missing', '[class.nothing-loaded]': '!!missing?.isWhole' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LoadFailureComponent {
  protected readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly lost = inject(LostAnswers);

  protected get missing() {
    return this.lost.missingIn(this.element);
  }

  protected tryAgain(): void {
    if (!this.missing?.isTrying) this.lost.tryAgain();
  }
}
