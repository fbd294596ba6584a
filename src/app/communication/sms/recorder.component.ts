import { ChangeDetectionStrategy, Component, EventEmitter, Input, OnDestroy, OnInit, Output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { pressCount } from '@app/core/layers/press-count';
import { VoiceRecorder } from '@app/core/native/device-groups';
import { environment } from '@app/core/settings/environment';
import { untilLoaded } from '@app/core/start/until-loaded';
import { IconComponent } from '@app/shared/icon/icon.component';
import { type VoiceRecording, voiceRecording } from './voice-recording';

const LONGEST_SECONDS = 120;

/** While "starting" and "stopping" the device's answer is awaited. */
type RecorderState =
  'unavailable' | 'asking' | 'blocked' | 'ready' | 'starting' | 'recording' | 'stopping' | 'recorded' | 'playing';

/** Records a voice message of up to two minutes, plays it back and throws it away. */
@Component({
  selector: 'pn-recorder',
  imports: [IconComponent, TranslatePipe],
  templateUrl: './recorder.component.html',
  styleUrl: './recorder.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RecorderComponent implements OnInit, OnDestroy {
  /** A recording to begin with. */
  @Input() blob: VoiceRecording | null = null;
  /** The recording; null after it was removed. */
  @Output() readonly blobChange = new EventEmitter<VoiceRecording | null>();

  readonly state = signal<RecorderState>('asking');
  readonly seconds = signal(0);
  /** The translation key of what went wrong last. */
  readonly recordingFailed = signal('');
  protected readonly pressCount = pressCount;
  private player?: HTMLAudioElement;
  private clock?: ReturnType<typeof setInterval>;

  protected get recordingTime(): string {
    return [Math.floor(this.seconds() / 60), this.seconds() % 60].map((part) => String(part).padStart(2, '0')).join(':');
  }

  ngOnInit(): void {
    if (this.blob) {
      this.seconds.set(Math.round(this.blob.length * 60));
      this.state.set('recorded');
      return;
    }
    // A browser records through the plug-in's own script; an older phone app lacks the plug-in.
    if (environment.isNative && !VoiceRecorder.isPluginAvailable()) this.state.set('unavailable');
    else void untilLoaded(VoiceRecorder.load).then(() => this.askForMicrophone());
  }

  ngOnDestroy(): void {
    this.discard();
  }

  async askForMicrophone(): Promise<void> {
    this.recordingFailed.set('');
    const isAllowed =
      (await isYes(VoiceRecorder.canDeviceVoiceRecord())) &&
      ((await isYes(VoiceRecorder.hasAudioRecordingPermission())) ||
        (await isYes(VoiceRecorder.requestAudioRecordingPermission())));
    this.state.set(isAllowed ? 'ready' : 'blocked');
  }

  /** The one large button does what comes next. */
  press(): void {
    const state = this.state();
    if (state === 'ready') void this.startRecording();
    if (state === 'recording') void this.stopRecording();
    if (state === 'recorded') this.play();
    if (state === 'playing') this.stopPlaying();
  }

  removeRecord(): void {
    this.discard();
    this.blobChange.emit(null);
  }

  private async startRecording(): Promise<void> {
    this.recordingFailed.set('');
    this.state.set('starting');
    const hasStarted = await isYes(VoiceRecorder.startRecording());
    if (this.state() !== 'starting') {
      // Removed or closed meanwhile: the microphone must not stay on.
      if (hasStarted) await stopDevice();
    } else if (hasStarted) {
      this.state.set('recording');
      this.startClock();
    } else {
      this.state.set('blocked');
      this.recordingFailed.set('messagePage.newMessageModal.micNotFound');
    }
  }

  private startClock(): void {
    const startTime = Date.now();
    this.clock = setInterval(() => {
      this.seconds.set(Math.min(Math.round((Date.now() - startTime) / 1000), LONGEST_SECONDS));
      if (this.seconds() === LONGEST_SECONDS) void this.stopRecording();
    }, 1000);
  }

  private async stopRecording(): Promise<void> {
    clearInterval(this.clock);
    this.state.set('stopping');
    const sound = (await stopDevice())?.value;
    if (this.state() !== 'stopping') return;
    if (!sound?.recordDataBase64) {
      this.discard();
      this.recordingFailed.set('messagePage.newMessageModal.nothingRecorded');
      return;
    }
    this.blob = voiceRecording(sound.recordDataBase64, sound.mimeType, this.seconds());
    this.state.set('recorded');
    this.blobChange.emit(this.blob);
  }

  private play(): void {
    const { mimeType, base64Sound } = this.blob!;
    const player = (this.player = new Audio(`data:${mimeType};base64,${base64Sound}`));
    const ended = () => player === this.player && this.stopPlaying();
    this.state.set('playing');
    player.addEventListener('ended', ended);
    player.play().catch(ended);
  }

  private stopPlaying(): void {
    this.player?.pause();
    this.player = undefined;
    this.state.set('recorded');
  }

  private discard(): void {
    if (this.state() === 'recording') void stopDevice();
    clearInterval(this.clock);
    this.stopPlaying();
    this.blob = null;
    this.seconds.set(0);
    this.state.set('ready');
  }
}

const stopDevice = () => VoiceRecorder.stopRecording().catch(() => null);

/** Phones answer a question about a permission with "granted", browsers with true; some fail instead of saying no. */
async function isYes(question: Promise<object>): Promise<boolean> {
  const [answer] = Object.values(await question.catch(() => ({})));
  return answer === true || answer === 'granted';
}
