import type { DestroyRef } from '@angular/core';
import type { Observable } from 'rxjs';
import type { SmsReportItem } from '@app/communication';
import type { DownloadedFile } from '@app/core/data/downloaded-file';
import { ScreenRequests } from '@app/shared/requests/screen-requests';

/** Plays one voice message at a time, and fetches each recording once. */
export class VoicePlayer {
  /** The message that plays, or whose recording is on its way. */
  playingId: number | null = null;
  private readonly recordings = new Map<number, string>();
  private readonly requests: ScreenRequests;

  constructor(
    screen: DestroyRef,
    private readonly fetchRecording: (id: number) => Observable<DownloadedFile | null>,
    private readonly audio = new Audio(),
  ) {
    this.requests = new ScreenRequests(screen);
    for (const end of ['ended', 'error']) audio.addEventListener(end, () => (this.playingId = null));
    screen.onDestroy(() => this.forgetAll());
  }

  toggle({ Id, VoiceAttachment }: Pick<SmsReportItem, 'Id' | 'VoiceAttachment'>): void {
    const wasPlaying = this.playingId === Id;
    this.stop();
    if (wasPlaying) return;
    this.playingId = Id;
    const path = VoiceAttachment?.Path || this.recordings.get(Id);
    if (path) return this.play(Id, path);
    this.requests.ask(
      this.fetchRecording(Id),
      (file) => {
        if (!file) return this.giveUp(Id);
        if (!this.recordings.has(Id)) this.recordings.set(Id, URL.createObjectURL(file.blob));
        if (this.playingId === Id) this.play(Id, this.recordings.get(Id)!);
      },
      () => this.giveUp(Id),
    );
  }

  /** For when the rows are replaced: a message that plays on would have no button to stop it. */
  forgetAll(): void {
    this.stop();
    this.recordings.forEach((path) => URL.revokeObjectURL(path));
    this.recordings.clear();
  }

  private play(id: number, path: string): void {
    this.audio.src = path;
    // A stop before the first sound refuses the promise, too; by then the message may have been started anew.
    this.audio.play().catch((failure: Error) => failure.name !== 'AbortError' && this.giveUp(id));
  }

  private stop(): void {
    this.playingId = null;
    this.audio.pause();
    this.audio.currentTime = 0;
  }

  private giveUp(id: number): void {
    if (this.playingId === id) this.playingId = null;
  }
}
