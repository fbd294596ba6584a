import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MapService } from '@app/core/services/map.service';
import { IconComponent } from '../icon/icon.component';
import { SafePipe } from '../pipes/safe.pipe';

/** The maps site's own small map of one point. A pin holds its place until it is there, and without a network. */
@Component({
  selector: 'pn-map-embed',
  imports: [IconComponent, SafePipe, TranslatePipe],
  template: `@if (lat && lng) {
    <pn-icon icon="map-marker-alt" />
    <iframe
      loading="lazy"
      [title]="'map.map' | translate"
      [src]="maps.getGoogleMapsLink(lat, lng) + '&z=14&output=embed' | safe: 'resourceUrl'"
    ></iframe>
  }`,
  styles: `
    :host {
      display: grid;
      place-items: center;
      background: var(--surface-soft);
    }
    pn-icon {
      grid-area: 1 / 1;
      color: var(--text-soft);
      font-size: calc(2 * var(--text-xxl));
    }
    iframe {
      position: relative;
      grid-area: 1 / 1;
      width: 100%;
      height: 300px;
      border: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MapEmbedComponent {
  @Input() lat?: number | null;
  @Input() lng?: number | null;
  protected readonly maps = inject(MapService);
}
