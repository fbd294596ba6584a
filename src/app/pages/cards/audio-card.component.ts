import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { DomSanitizer, SafeResourceUrl } from '@angular/platform-browser';
import { TranslatePipe } from '@ngx-translate/core';
import { ErrorReporter } from '@app/core/reporting/error-reporter';
import { IconComponent } from '@app/shared/icon/icon.component';
import { CardComponent } from './card.component';
import { webAddress } from './card-addresses';
import type { CardValue } from './card-value';
import { CardViewBase } from './card-view-base';
import { isSoundCloudTrack, soundCloudPlayerIn, soundCloudQuestion } from './media-addresses';

@Component({
  selector: 'pn-audio-card',
  imports: [CardComponent, IconComponent, TranslatePipe],
  template: `
    @if (isMissing) {
      <pn-card>
        <p class="notice"><pn-icon icon="times-circle" />{{ 'audio.soundCloudInvalidMsg' | translate }}</p>
      </pn-card>
    } @else if (isSoundCloud) {
      <pn-card>
        <div media class="track">
          @if (frame) {
            <iframe allow="autoplay" [src]="frame" [title]="value.description || ('audio.player' | translate)"></iframe>
          }
        </div>
      </pn-card>
    } @else {
      <pn-card [class.no-bg]="!value.description" [textAlignment]="value.textAlignment">
        <div media [class.inset]="value.description">
          <audio controls controlsList="nodownload" preload="metadata" [src]="address"></audio>
        </div>
        @if (value.description) {
          <p>
            <bdi>{{ value.description }}</bdi>
          </p>
        }
      </pn-card>
    }
  `,
  styleUrl: './cards.scss',
  styles: `
    .track,
    iframe {
      height: 166px;
      border: 0;
    }

    iframe,
    audio {
      display: block;
      width: 100%;
    }

    .inset {
      padding: var(--space-3) var(--space-3) 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AudioCardComponent extends CardViewBase {
  protected address?: string;
  protected isSoundCloud = false;
  protected isMissing = true;
  protected frame?: SafeResourceUrl;
  private readonly sanitizer = inject(DomSanitizer);
  private readonly reporter = inject(ErrorReporter);

  override setValue({ url }: CardValue): void {
    const track = webAddress(url);
    if (track?.href === this.address) return;
    this.address = track?.href;
    this.isMissing = !track;
    this.isSoundCloud = !!track && isSoundCloudTrack(track);
    if (track && this.isSoundCloud) void this.findPlayer(track);
  }

  /** Not through the data layer: the sign-in token is none of SoundCloud's business. */
  private async findPlayer(track: URL): Promise<void> {
    const question = soundCloudQuestion(track);
    try {
      const { html } = await (await fetch(question)).json();
      const player = soundCloudPlayerIn(html);
      if (!player) throw new Error('The answer names no player.');
      if (track.href === this.address) this.frame = this.sanitizer.bypassSecurityTrustResourceUrl(player);
    } catch (failure) {
      if (track.href === this.address) this.isMissing = true;
      this.reporter.report(failure, { tags: { 'Card Type': 'AudioCard' }, extra: { 'Fetch Call': question } });
    }
    this.changeDetector?.markForCheck();
  }
}
