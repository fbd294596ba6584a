import { ChangeDetectionStrategy, Component } from '@angular/core';
import { DescriptionFieldComponent } from '@app/shared/custom-fields/description-field.component';
import { CardComponent } from './card.component';
import { CardViewBase } from './card-view-base';

@Component({
  selector: 'pn-description-card',
  imports: [CardComponent, DescriptionFieldComponent],
  template: `<pn-card><pn-desc [label]="value.description ?? ''" /></pn-card>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DescriptionCardComponent extends CardViewBase {}
