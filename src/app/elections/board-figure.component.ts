import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IconComponent } from '@app/shared/icon/icon.component';

/** The picture of a result: a person over three stars. */
@Component({
  selector: 'pn-board-figure',
  imports: [IconComponent],
  template: `<pn-icon [icon]="['user-tie', 'd']" />
    <span>
      @for (star of [1, 2, 3]; track star) {
        <pn-icon [icon]="['star', 's']" />
      }
    </span>`,
  styles: `
    :host {
      display: grid;
      justify-items: center;
    }
    span {
      display: flex;
      font-size: 0.33em;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BoardFigureComponent {}
