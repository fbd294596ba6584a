import { DOCUMENT, inject, Injectable } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { firstValueFrom } from 'rxjs';
import { settings } from '../settings/settings';
import { StatusBar, Toast } from './device-groups';
import { Channels, liveUpdate } from './live-update';
import { listenToSwipes } from './swipe';

/** The channel whose files mark themselves. */
const MARKED = 'Stage';

/**
 * Testers change between the production and the stage files with a swipe of four fingers to the right.
 * Only a build whose settings name a password has it.
 */
@Injectable({ providedIn: 'root' })
export class ChannelSwitch {
  private readonly dialogs = inject(MatDialog);
  private readonly document = inject(DOCUMENT);

  /** `load` brings the other channel's files. */
  addListenToSwitchChannel(load: () => unknown): void {
    if (!settings.channelSwitchPassword) return;
    listenToSwipes(this.document.body, 4, async (direction) => direction === 'right' && (await this.switchToChannel()) && load());
    void this.markStage();
  }

  async switchToChannel(): Promise<boolean> {
    const target = (await liveUpdate.channel()) === Channels.production ? Channels.stage : Channels.production;
    if ((await this.askForPassword(target)) !== settings.channelSwitchPassword) return false;
    await liveUpdate.setChannel(target);
    return true;
  }

  private async markStage(): Promise<void> {
    if ((await liveUpdate.channel()) !== MARKED) return;
    await StatusBar.setBackgroundColor('red');
    await Toast.show({ text: 'You are on Stage branch', duration: 'long' });
  }

  private async askForPassword(channel: string): Promise<string | undefined> {
    const { ChannelPasswordComponent } = await import('./channel-password.component');
    return firstValueFrom(this.dialogs.open<unknown, string, string>(ChannelPasswordComponent, { data: channel }).afterClosed());
  }
}
