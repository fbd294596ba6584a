import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MapService } from '@app/core/services/map.service';
import { SafePipe } from '../pipes/safe.pipe';

/** The maps site's own small map of one point. */
@Component({
  selector: 'pn-map-embed',
  imports: [SafePipe, TranslatePipe],
  template: `@if (lat && lng) {
    <iframe
      loading="lazy"
      [title]="'map.map' | translate"
      [src]="maps.getGoogleMapsLink(lat, lng) + '&z=14&output=embed' | safe: 'resourceUrl'"
    ></iframe>
  }`,
  styles: `
    iframe {
      display: block;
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
