import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { IconComponent } from '../icon/icon.component';
import { IconReference } from '../icon/icon-drawing';

/** A disc with an icon, in place of a picture that nobody has uploaded. */
@Component({
  selector: 'pn-icon-as-image',
  imports: [IconComponent],
  template: `<pn-icon [icon]="icon" />`,
  styleUrl: './icon-as-image.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IconAsImageComponent {
  @Input() icon: IconReference = 'users';
}
