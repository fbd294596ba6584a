/*
 * Checks VoicePlayer without sound or network: each test decides when a recording arrives, and
 * reads back what was played. The cases cover late answers, reuse of recordings, the end of a
 * message and a refused one.
 */
import { Subject } from 'rxjs';
import type { DownloadedFile } from '@app/core/data/downloaded-file';
import { VoicePlayer } from './voice-player';

/**
 * With no attachment on the row, the player has to fetch the recording.
 */
const row = (Id: number) => ({ Id, VoiceAttachment: null });
const file = { blob: new Blob() } as DownloadedFile;

function setUp() {
  let made = 0;
  // Numbers the addresses in the order they are made, so a test can tell which recording was
  // played.
  URL.createObjectURL = () => `blob:${++made}`;
  URL.revokeObjectURL = vi.fn();
  const played: string[] = [];
  const audio = Object.assign(new EventTarget(), { src: '', pause() {}, play: async () => void played.push(audio.src) });
  const asked: Subject<DownloadedFile | null>[] = [];
  // push returns the new length, so the index less one is the Subject just added.
  const ask = () => asked[asked.push(new Subject()) - 1];
  const player = new VoicePlayer({ destroyed: false, onDestroy: () => () => {} }, ask, audio as unknown as HTMLAudioElement);
  return { player, audio, asked, played };
}

test('a recording that arrives after another message was started is kept, and not played', () => {
  const { player, asked, played } = setUp();
  player.toggle(row(1));
  player.toggle(row(2));
  // The answer for message 1 comes while 2 is wanted, so it becomes blob:1 but stays silent.
  asked[0].next(file);
  expect(played).toEqual([]);
  asked[1].next(file);
  player.toggle(row(1));
  // Message 1 plays from its kept address: still two requests, not three.
  expect([played, asked.length, player.playingId]).toEqual([['blob:2', 'blob:1'], 2, 1]);
  player.forgetAll();
  expect(URL.revokeObjectURL).toHaveBeenCalledTimes(2);
});

test('a message stops playing when it ends, and when its recording is refused', () => {
  const { player, audio, asked } = setUp();
  player.toggle(row(1));
  asked[0].next(file);
  audio.dispatchEvent(new Event('ended'));
  expect(player.playingId).toBeNull();
  player.toggle(row(2));
  asked[1].next(null);
  expect(player.playingId).toBeNull();
});
