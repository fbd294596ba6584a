import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { SrcDirective } from '@app/shared/images/src.directive';

/** A picture and a name; the content stands below them. */
@Component({
  selector: 'pn-election-person-card',
  imports: [SrcDirective],
  template: `<img alt="" loading="lazy" [pnSrc]="photo" />
    <strong dir="auto">{{ name }}</strong>
    <ng-content />`,
  styleUrl: './person-card.component.scss',
  host: { class: 'pn-card', role: 'group', '[attr.aria-label]': 'name' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonCardComponent {
  @Input({ required: true }) name = '';
  @Input({ required: true }) photo = '';
}
