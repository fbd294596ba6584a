/*
 * Lists the icons under each style code, with the name below each one, and ends with a spinning
 * example. The names come from the keys of the icon tables, so an icon added there appears here
 * without a change.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IconComponent } from '../../icon/icon.component';
import { BRANDS, DRAWINGS, ICONS } from '../../icon/icon-names';

@Component({
  imports: [IconComponent],
  template: `
    @for (style of styles; track style) {
      <h2>Style "{{ style }}"</h2>
      <div class="icons">
        @for (name of names[style] ?? all; track name) {
          <span [title]="name"
            ><pn-icon [icon]="[name, style]" /><small>{{ name }}</small></span
          >
        }
      </div>
    }
    <h2>Busy</h2>
    <pn-icon icon="spinner" [spin]="true" />
  `,
  styles: `
    .icons {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(7rem, 1fr));
      gap: var(--space-3);
      margin-block-end: var(--space-4);
    }

    span {
      display: grid;
      justify-items: center;
      gap: var(--space-1);
      text-align: center;
    }

    pn-icon {
      font-size: 1.25rem;
    }

    small {
      color: var(--text-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class IconsGallery {
  readonly styles = ['r', 's', 'l', 'd', 'b', 'c'];
  readonly all = Object.keys(ICONS);
  /**
   * Only 'b' and 'c' have lists of their own. For another style, such as 'r', the lookup is
   * undefined and the template falls back to all.
   */
  readonly names: Record<string, readonly string[]> = { b: Object.keys(BRANDS), c: DRAWINGS };
}
