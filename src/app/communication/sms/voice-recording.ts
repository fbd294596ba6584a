import { Utility } from '@app/core/native/device-groups';
import { environment } from '@app/core/settings/environment';

export interface VoiceRecording {
  blob: Blob;
  base64Sound: string;
  fileName: string;
  mimeType: string;
  /** In minutes. */
  length: number;
}

const EXTENSIONS = { 'audio/wav': '.wav', 'audio/webm': '.weba', 'audio/mpeg': '.mp3', 'audio/ogg': '.oga' };

export function voiceRecording(base64Sound: string, mimeType: string, seconds: number): VoiceRecording {
  const bytes = Uint8Array.from(atob(base64Sound), (character) => character.charCodeAt(0));
  const fileName = `audio-file${extensionOf(mimeType)}`;
  return { blob: new Blob([bytes], { type: mimeType }), base64Sound, fileName, mimeType, length: seconds / 60 };
}

function extensionOf(mimeType: string): string {
  if (environment.isNative) return Utility.isIOS ? '.m4a' : '.mp3';
  return Object.entries(EXTENSIONS).find(([type]) => mimeType.includes(type))?.[1] ?? '';
}
