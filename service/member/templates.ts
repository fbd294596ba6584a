import { accountOf } from '../admin/hierarchy';
import { type ChurchService, churchServices } from '../admin/records';
import { churchAddress } from '../admin/site';
import { withDirection } from '../communication/with-direction';
import type { Call } from '../framework/call';
import { ownWords, Say } from '../framework/own-words';
import { escapeHtml, Text } from '../framework/text';
import type { Person } from '../people/records';
import { accessSettingsOf } from './church-info';

export const INVITATION_VARIABLES = ['USER_NAME', 'LOGIN_URL', 'PASSWORD'];
export const THANKS_VARIABLES = ['FIRST_NAME', 'LAST_NAME', 'CHURCH_NAME'];

const texts = {
  subject: { en: 'You are invited to {church}', ar: 'دعوة إلى {church}' },
  invitation: {
    en: 'Your username is [USER_NAME]. Open this link to choose your password: [PASSWORD]',
    ar: 'اسم المستخدم الخاص بك هو [USER_NAME]. افتح هذا الرابط لاختيار كلمة المرور: [PASSWORD]',
  },
  thanks: {
    en: 'Thank you, [FIRST_NAME]. Welcome to [CHURCH_NAME]!',
    ar: 'شكرًا لك يا [FIRST_NAME]. أهلًا بك في [CHURCH_NAME]!',
  },
} satisfies Record<string, Text>;

const usualTemplates = {
  InvitationEmailSubject: (say, { Name }) => say(texts.subject, { church: Name }).slice(0, 120),
  InvitationEmailBody: (say) => `<p>${say(texts.invitation)}</p>`,
  InvitationSmsText: (say) => say(texts.invitation),
  RegisterThanksTemplate: (say) => `<p>${say(texts.thanks)}</p>`,
} satisfies Record<string, (say: Say, service: Readonly<ChurchService>) => string>;

type Templates = Record<keyof typeof usualTemplates, string>;

const names = Object.keys(usualTemplates) as (keyof Templates)[];

/** What the church has written itself; empty where it left our words. */
export function ownTemplates(written: Templates, service: Readonly<ChurchService>): Templates {
  const own = names.map((name) => [name, ownWords(written[name], (say) => usualTemplates[name](say, service))]);
  return Object.fromEntries(own) as Templates;
}

/** The church's own words, or ours in the reader's language. */
export function templatesOf(call: Call, service: Readonly<ChurchService>): Templates {
  const own = ownTemplates(accessSettingsOf(call.store, service.Id), service);
  const say: Say = (text, values) => call.say(text, values);
  return Object.fromEntries(names.map((name) => [name, own[name] || usualTemplates[name](say, service)])) as Templates;
}

/** The account writes the thanks for all its churches. */
export function thanksFor(call: Call, { Name, HomeChurchId }: Readonly<Person>): string {
  const church = call.store.get(churchServices, HomeChurchId)!;
  const values = { FIRST_NAME: Name.FirstName, LAST_NAME: Name.SecondName, CHURCH_NAME: church.Name };
  return filled(templatesOf(call, accountOf(call.store, church)).RegisterThanksTemplate, values, escapeHtml);
}

/** What a church that has written its own invitation sends to a member. No password travels: its place takes the link to choose one. */
export function ownInvitation(call: Call, service: Readonly<ChurchService>, userName: string, link: string, isByText: boolean) {
  const own = ownTemplates(accessSettingsOf(call.store, service.Id), service);
  if (!(isByText ? own.InvitationSmsText : own.InvitationEmailSubject || own.InvitationEmailBody)) return {};
  const { InvitationSmsText, InvitationEmailSubject, InvitationEmailBody } = templatesOf(call, service);
  const values = { USER_NAME: userName, LOGIN_URL: `${churchAddress(call, service)}Account/Login`, PASSWORD: link };
  return isByText
    ? { Text: filled(InvitationSmsText, values) }
    : { Subject: InvitationEmailSubject, Html: filled(withDirection(InvitationEmailBody), values, escapeHtml) };
}

function filled(template: string, values: Record<string, string>, written = (value: string) => value): string {
  return template.replace(/\[([A-Z_]+)\]/g, (whole, name: string) => (name in values ? written(values[name]) : whole));
}
