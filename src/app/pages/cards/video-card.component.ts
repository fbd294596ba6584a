import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { DomSanitizer, SafeResourceUrl } from '@angular/platform-browser';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@app/shared/icon/icon.component';
import { CardComponent } from './card.component';
import type { CardValue } from './card-value';
import { CardViewBase } from './card-view-base';
import { VideoPlayer, videoPlayerOf } from './media-addresses';

@Component({
  selector: 'pn-video-card',
  imports: [CardComponent, IconComponent, TranslatePipe],
  template: `
    <pn-card [textAlignment]="value.textAlignment">
      @if (frame) {
        <iframe
          media
          loading="lazy"
          allow="accelerometer; autoplay; clipboard-write; encrypted-media; fullscreen; gyroscope; picture-in-picture"
          referrerpolicy="strict-origin-when-cross-origin"
          [src]="frame"
          [title]="value.description || ('staticControls.videoCard.player' | translate)"
        ></iframe>
      } @else if (player) {
        <video media controls playsinline controlsList="nodownload" preload="metadata" [src]="player.address"></video>
      } @else {
        <p class="notice"><pn-icon icon="times-circle" />{{ 'staticControls.videoCard.notPlayable' | translate }}</p>
      }
      @if (value.description) {
        <p>
          <bdi>{{ value.description }}</bdi>
        </p>
      }
    </pn-card>
  `,
  styleUrl: './cards.scss',
  styles: `
    [media] {
      max-height: var(--player-max-height, none);
      aspect-ratio: 16 / 9;
      background: var(--text);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class VideoCardComponent extends CardViewBase {
  protected player: VideoPlayer | null = null;
  protected frame: SafeResourceUrl | null = null;
  private readonly sanitizer = inject(DomSanitizer);

  override setValue({ videoType, videoId }: CardValue): void {
    const player = videoPlayerOf(videoType, videoId ?? '');
    // A page that loads its cards again must not stop a video that is playing.
    if (player?.address === this.player?.address) return;
    this.player = player;
    this.frame = player?.kind === 'frame' ? this.sanitizer.bypassSecurityTrustResourceUrl(player.address) : null;
  }
}
