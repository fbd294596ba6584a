import { Actions } from '@app/core/constants/actions';
import { BulkOperationType } from '@app/core/enums/enums';
import type { PermissionHolders } from '@app/core/permissions/permission-table';
import { environment } from '@app/core/settings/environment';
import type { DialogService } from './dialog.service';

/** A way to write to the people of a list. */
export interface Channel {
  name: 'sms' | 'email' | 'notification';
  textKey: string;
  icon: string;
  operation: BulkOperationType;
  size: 'md' | 'lg';
}

const { CommunicateBySms, CommunicateByEmail, CommunicateByNotification } = BulkOperationType;

/** In the order of the menus. */
export const CHANNELS: readonly Channel[] = [
  { name: 'sms', textKey: 'member.sendSms', icon: 'comment-alt-dots', operation: CommunicateBySms, size: 'md' },
  { name: 'email', textKey: 'member.sendEmail', icon: 'envelope', operation: CommunicateByEmail, size: 'lg' },
  {
    name: 'notification',
    textKey: 'notifications.notificationMsgtitle',
    icon: 'bell',
    operation: CommunicateByNotification,
    size: 'md',
  },
];

export const channelOf = (name: Channel['name']): Channel => CHANNELS.find((channel) => channel.name === name)!;

/** A phone sends a text itself, to everybody whose number its owner may read. */
export function mayWriteBy({ name }: Channel, rights: PermissionHolders['members']): boolean {
  return rights[name] || (name === 'sms' && environment.isNative && rights.read);
}

/** What the dialog for a text to one person is opened with. */
export const textToPerson = (id: number | string) => ({
  url: `${Actions.Core.Member.memberSendSMSPageUrl}/${id}`,
  filter: {},
  hideCommunicateWithFilter: true,
  openFromMemberDetails: true,
});

/** Opens the dialog in which the message is written. */
export function openMessageDialog(dialogs: DialogService, channel: Channel, data: object, afterSend = (): void => {}): void {
  const whenSent = {
    callBackAfterSend: () => afterSend(),
    callBack: (isSent: boolean) => isSent && afterSend(),
  };
  void dialogs.openFeatureDialog(channel.name, { ...data, ...whenSent }, channel.size);
}
