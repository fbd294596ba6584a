import type { ReportLinkDto } from '@app/shared/link-groups/report-link.dto';
import { Controller, get, signedIn } from '../framework/method';
import { Text } from '../framework/text';
import { mayOpen, pageTitle } from '../shell/menu';

/** The pages' names and rights are those of the menu. */
const toolGroups: { title: Text; urls: string[] }[] = [
  {
    title: { en: 'Import', ar: 'الاستيراد' },
    urls: [
      '/Core/Import',
      '/Core/Import/contacts',
      '/Core/Import/Attendance',
      '/Core/Import/Contributions',
      '/Core/Import/Envelopes',
    ],
  },
  { title: { en: 'People', ar: 'الأشخاص' }, urls: ['/Core/Member/Merge', '/Core/Member/transfer'] },
];

export const toolsMethods: Controller = {
  GetToolsLinks: get(signedIn, (call): ReportLinkDto[] =>
    toolGroups
      .map(({ title, urls }) => ({
        Text: call.say(title),
        Children: urls
          .filter((url) => mayOpen(call.access!.role, false, url))
          .map((Url) => ({ Text: call.say(pageTitle(Url)), Url })),
      }))
      .filter((group) => group.Children.length > 0),
  ),
};
