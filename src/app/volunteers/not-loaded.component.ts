import { ChangeDetectionStrategy, Component, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';

/** Stands where something could not be read, so that it isn't taken for an empty list. */
@Component({
  selector: 'pn-not-loaded',
  imports: [NoDataResultComponent, TranslatePipe],
  template: `
    <no-data-result messageKey="common.notLoaded" />
    <button type="button" class="btn btn-outline-primary" (click)="tryAgain.emit()">
      {{ 'common.tryAgain' | translate }}
    </button>
  `,
  host: { class: 'd-block pb-3 text-center' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotLoadedComponent {
  readonly tryAgain = output<void>();
}
