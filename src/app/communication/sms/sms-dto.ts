import { AttachmentType } from '@app/core/enums/enums';
import type { Schedule } from '../compose/schedule';
import type { SmsDto } from '../records/communication-records';
import { sentText } from './sms-counter';

type Written = Pick<SmsDto, 'Message' | 'SendFromMobile' | 'Type' | 'UsersToNotify'>;

/** An uploaded recording. */
export interface StoredVoice {
  id: number;
  minutes: number;
}

/** The service takes the whole record of a message, with the fields empty that only a sent one has. */
export function smsDto(
  { Message, SendFromMobile, Type, UsersToNotify }: Written,
  schedule: Schedule,
  voice?: StoredVoice,
): SmsDto {
  return {
    CreationDate: new Date(1800, 1, 1),
    IsScheduled: schedule.isOn,
    Message: Message && sentText(Message.trim()),
    SelectedIds: [],
    SendDate: schedule.text,
    SendFromMobile,
    Type,
    VoiceLength: voice?.minutes ?? 0,
    RecipientNumbers: null,
    RecipientNumbersString: '',
    ChurchServiceName: '',
    MemberName: '',
    MembersPasswords: null,
    Id: 0,
    RecipientCount: 0,
    SMSTotalCount: 0,
    SMSTotalCountString: '',
    Status: 0,
    sendTime: schedule.time,
    Replies: 0,
    VoiceAttachment: {
      AttachmentId: voice?.id ?? '',
      AttachmentType: AttachmentType.SmsVoice,
      FileName: null,
      Path: null,
      Size: 0,
      Uid: null,
    },
    UsersToNotify,
  };
}
