import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { IconComponent } from '../icon/icon.component';

/** Yes or no, for reading only. */
@Component({
  selector: 'pn-toggle-check-mark',
  imports: [IconComponent],
  template: `<pn-icon [icon]="isCheck === true ? 'check' : 'times'" [class]="isCheck === true ? 'text-green' : 'text-red'" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToggleCheckMarkComponent {
  /** Only `true` itself is a yes. */
  @Input() isCheck?: unknown;
}
