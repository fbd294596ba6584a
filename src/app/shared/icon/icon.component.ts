import { ChangeDetectionStrategy, Component, Input, isDevMode, signal } from '@angular/core';
import { IconReference, drawingOf, unknownDrawing } from './icon-drawing';

/**
 * One icon of the program, in the colour and size of the text around it. It says nothing to a screen reader:
 * a button that holds nothing else needs an `aria-label` or a `title`.
 */
@Component({
  selector: 'pn-icon',
  template: `@if (drawing(); as address) {
    <svg focusable="false"><use [attr.href]="address" /></svg>
  }`,
  styleUrl: './icon.component.scss',
  host: { 'aria-hidden': 'true', '[class.spin]': 'turning()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IconComponent {
  protected readonly drawing = signal('');
  protected readonly turning = signal(false);

  @Input() set icon(icon: IconReference | null | undefined) {
    this.drawing.set(icon?.length ? (drawingOf(icon) ?? this.unknown(icon)) : '');
  }

  @Input() set spin(spin: boolean) {
    this.turning.set(spin);
  }

  private unknown(icon: IconReference): string {
    if (isDevMode()) console.warn(`pn-icon: nobody drew "${icon}". Name its drawing in shared/icon/icon-names.ts.`);
    return unknownDrawing;
  }
}
