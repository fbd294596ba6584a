import { Refusal } from '../framework/answer';
import { anyone, Controller, get } from '../framework/method';
import { say, Text } from '../framework/text';

const NO_HELP: Text = { en: 'There is no explanation for this page.', ar: 'لا يوجد شرح لهذه الصفحة.' };

/** Explanations that the pages' help icons open, by help code. */
const helpItems: Record<string, { title: Text; description: Text }> = {
  'Core.Dashboard': {
    title: { en: 'Dashboard', ar: 'لوحة المتابعة' },
    description: {
      en: '<p>The numbers of your church, your follow-ups of this month and the events that come next. Choose the numbers with <b>Manage Widgets</b>.</p>',
      ar: '<p>أرقام كنيستك، وافتقاداتك لهذا الشهر، والأحداث القادمة. اختر الأرقام من <b>اختيار المؤشرات</b>.</p>',
    },
  },
  'Core.Member.Index': {
    title: { en: 'People', ar: 'الأشخاص' },
    description: {
      en: '<p>Everybody in this church or ministry. Search by name, phone or email, or open the advanced search to combine filters. Tick people to write to them or to change them together.</p>',
      ar: '<p>كل الأشخاص في هذه الكنيسة أو الخدمة. ابحث بالاسم أو الهاتف أو البريد الإلكتروني، أو افتح البحث المتقدم لدمج المعايير. حدد أشخاصًا لمراسلتهم أو لتعديل بياناتهم معًا.</p>',
    },
  },
  'Core.SMS.NewSms.notCreateSms': {
    title: { en: 'Send from mobile', ar: 'الإرسال من الهاتف' },
    description: {
      en: "<p>In the phone app a text can go from your own phone and number. Your carrier charges it, not the church's credit. It can't be scheduled or hold fields such as the first name, and replies come to your phone.</p>",
      ar: '<p>في تطبيق الهاتف يمكن إرسال الرسالة من هاتفك ورقمك. تحاسبك عليها شركة الاتصالات ولا تُخصم من رصيد الكنيسة. لا يمكن جدولتها أو إضافة حقول مثل الاسم الأول إليها، وتصل الردود إلى هاتفك.</p>',
    },
  },
  'Core.Group': {
    title: { en: 'Groups', ar: 'المجموعات' },
    description: {
      en: '<p>A group gathers people who meet, such as a class or a choir. A group leader sees only the people of their own groups.</p>',
      ar: '<p>تجمع المجموعة أشخاصًا يلتقون معًا، مثل فصل أو كورال. يرى أمين المجموعة أفراد مجموعاته فقط.</p>',
    },
  },
  'Core.ManageMemberFields': {
    title: { en: 'Profile Fields', ar: 'بيانات الأشخاص' },
    description: {
      en: "<p>Choose what a person's profile holds, and add fields of your own in sections of your own.</p>",
      ar: '<p>اختر ما يحتويه ملف الشخص، وأضف حقولًا خاصة بك في أقسام خاصة بك.</p>',
    },
  },
};

/** The code of the page's explanation; none when there is nothing to explain. */
export function helpCode(url: string): string | null {
  const code = url.slice(1).replaceAll('/', '.');
  return Object.hasOwn(helpItems, code) ? code : null;
}

export const helpItemsController: Controller = {
  GetHelpItem: get(anyone, (call) => {
    const code = call.text('code');
    if (!Object.hasOwn(helpItems, code)) throw new Refusal(NO_HELP);
    const language = call.text('lang') || call.language;
    const { title, description } = helpItems[code];
    return { Title: say(title, language), Description: say(description, language) };
  }),
};
