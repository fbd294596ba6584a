import { Text } from '../framework/text';

export const SAVED: Text = { en: 'Saved successfully.', ar: 'تم الحفظ بنجاح.' };
export const DELETED: Text = { en: 'Deleted successfully.', ar: 'تم الحذف بنجاح.' };

/** The headings of the exports. */
export const HEADINGS = {
  name: { en: 'Name', ar: 'الاسم' },
  mobile: { en: 'Mobile Phone', ar: 'الموبايل' },
  email: { en: 'Email', ar: 'البريد الإلكتروني' },
  birthdate: { en: 'Birthdate', ar: 'تاريخ الميلاد' },
  confessionDate: { en: 'Confession Date', ar: 'تاريخ الاعتراف' },
  lastConfessionDate: { en: 'Last Confession Date', ar: 'تاريخ آخر اعتراف' },
  notes: { en: 'Notes', ar: 'ملاحظات' },
  exercise: { en: 'Spiritual Exercise', ar: 'التدريب الروحي' },
  people: { en: 'People', ar: 'الأشخاص' },
} satisfies Record<string, Text>;
