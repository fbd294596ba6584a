import type { Directory } from '@capacitor/filesystem';
import type { ShareResult } from '@capacitor/share';
import { Filesystem } from './device-groups';
import { isShellNewerThan } from './shell-version';

/** What the sheet rejects with when the person closes it. */
const CLOSED = 'Share canceled';

/** The phone's share sheet and its e-mail composer. */
export class NativeSocial {
  /** `file` is a file's address or an image as a data address. Null when the sheet was closed without a choice. */
  async share(message?: string, subject?: string, file?: string, url?: string): Promise<ShareResult | null> {
    const { Share } = await import('@capacitor/share');
    const files = file ? [file.startsWith('data:') ? await imageFile(file) : file] : undefined;
    try {
      return await Share.share({ text: message || undefined, title: subject, files, url: url || undefined });
    } catch (error) {
      if ((error as Error).message === CLOSED) return null;
      throw error;
    }
  }

  /** Phones have no way into a single network's app any more, so its name stands in the sheet. */
  shareViaFacebook(message: string, _image: string, url: string): Promise<ShareResult | null> {
    return this.share(message, '', '', url);
  }

  shareViaTwitter(message: string, _image: string, url: string): Promise<ShareResult | null> {
    return this.share(message, '', '', url);
  }

  async shareViaEmail(
    message: string,
    subject: string,
    to?: string[],
    cc?: string[],
    bcc?: string[],
    files?: string[],
  ): Promise<void> {
    const { EmailComposer } = await import('capacitor-email-composer');
    if (!(await EmailComposer.hasAccount()).hasAccount) {
      // With nothing to say yet, the address itself can be copied.
      await this.share(message || to?.join(', '), subject);
      return;
    }
    const attachments = files?.map((path) => ({ type: 'absolute' as const, path }));
    await EmailComposer.open({ body: message, subject, to, cc, bcc, attachments });
  }

  shareWithOptions(url: string): Promise<ShareResult | null> {
    return this.share(undefined, undefined, url);
  }

  showShare(): Promise<boolean> {
    return isShellNewerThan({ ios: '2.0.2', android: '2.1.2' });
  }
}

/** The share sheet takes files only, so an image in memory is written where the phone tidies up by itself. */
async function imageFile(dataAddress: string): Promise<string> {
  const [head, data] = dataAddress.split(',');
  const extension = /image\/(\w+)/.exec(head)?.[1] ?? 'png';
  const { uri } = await Filesystem.writeFile({ path: `shared.${extension}`, data, directory: 'CACHE' as Directory });
  return uri;
}
