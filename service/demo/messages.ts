/*
 * Seeds the demo church with letter templates and a short history of mail and text messages to the
 * choir. The templates are stored on their own, and the messages do not refer to them. Each
 * message is stored first, because its new Id ties the deliveries and the replies to it. All
 * moments are counted back from the world's today. The groups, the people and the owner's user
 * must already exist.
 */
import { LetterTemplateType } from '@app/communication/records/letter-template-records';
import { RecipientStatus } from '@app/core/enums/enums';
import { deliveries, letterTemplates, Message, messages, textReplies } from '../communication/records';
import { daysFrom, momentText } from '../framework/days';
import { fullName } from '../people/names';
import { people } from '../people/records';
import type { DemoWorld } from './demo';

const TEMPLATES: [type: LetterTemplateType, name: string, subject: string, body: string][] = [
  [
    LetterTemplateType.Mail,
    'Welcome',
    'Welcome, [FIRST_NAME]',
    '<p>Dear [FIRST_NAME],</p><p>It was good to have you with us on Sunday. We hope to see you again soon.</p>',
  ],
  [
    LetterTemplateType.Letter,
    'Certificate of membership',
    '',
    '<h1>Certificate of Membership</h1><p>This is to certify that <strong>[FULL_NAME]</strong> is a member of our church.</p>',
  ],
];

/**
 * The replies are matched to singers by position: the first reply comes from the first singer.
 * Replies beyond the number of singers would be left out.
 */
const SENT: [daysAgo: number, kind: Message['Kind'], subject: string, body: string, replies: string[]][] = [
  [16, 'mail', 'The songs for the feast', '<p>Dear [FIRST_NAME],</p><p>The songs for the feast lie in the choir room.</p>', []],
  [
    9,
    'text',
    '',
    'Hello [FIRST_NAME], the choir meets at 6:30 pm this Thursday. Can you come?',
    ['Yes, see you there!', 'I will be ten minutes late.', 'Sorry, not this week.'],
  ],
  [2, 'text', '', 'Thank you for singing on Sunday, [FIRST_NAME]!', ['It was a joy.']],
];

const MOST_RECIPIENTS = 40;
const MINUTE = 60_000;

/** Two templates, and what the choir was sent lately. */
export function addMessages({ store, today, church, groups, users, people: everybody }: DemoWorld): void {
  for (const [TemplateType, Name, Subject, Template] of TEMPLATES) {
    store.add(letterTemplates, { ChurchServiceId: church.Id, TemplateType, FormId: null, Name, Subject, Template });
  }
  const choir = groups.find(({ Name }) => Name === 'Choir')!;
  // One list serves both kinds of message, so a singer needs a mobile number as well as an email
  // address. That keeps the address of a delivery from being empty.
  const singers = everybody
    .filter(({ GroupIds, Mobile, Email }) => GroupIds.includes(choir.Id) && Mobile && Email)
    .slice(0, MOST_RECIPIENTS);
  const sender = users.owner!;
  for (const [daysAgo, Kind, Subject, Body, replies] of SENT) {
    const sentOn = daysFrom(today, -daysAgo);
    const { Id: MessageId } = store.add(messages, {
      ChurchServiceId: church.Id,
      Kind,
      Subject,
      Body,
      AttachmentIds: [],
      VoiceLength: 0,
      From: '',
      Link: '',
      UsersToNotify: [],
      IsCredential: false,
      IsSystem: false,
      IsRequested: false,
      SenderUserId: sender.Id,
      SenderName: fullName(store.get(people, sender.MemberId)!.Name, church),
      Language: 'en',
      SendOn: momentText(sentOn),
      IsScheduled: false,
      IsPending: false,
      RecipientCount: singers.length,
      Credits: Kind === 'text' ? singers.length : 0,
    });
    singers.forEach(({ Id: MemberId, Name: name, Mobile, Email }, at) => {
      const Name = fullName(name, church);
      // Only a text keeps the filled-in words for each recipient. Replacing by a string changes
      // just the first placeholder, so a text body should hold no more than one.
      const [Address, Text] = Kind === 'text' ? [Mobile!, Body.replace('[FIRST_NAME]', name.FirstName)] : [Email, ''];
      store.add(deliveries, { MessageId, MemberId, SubmissionId: null, Name, Address, Status: RecipientStatus.Sent, Text });
      // Replies come in seven minutes apart: the singers at 0, 1 and 2 answer 7, 14 and 21 minutes
      // after sending.
      const ReceivedOn = momentText(new Date(sentOn.getTime() + (at + 1) * 7 * MINUTE));
      if (replies[at]) store.add(textReplies, { MessageId, MemberId, Name, Text: replies[at], ReceivedOn });
    });
  }
}
