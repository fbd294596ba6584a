import { Text } from '../framework/text';

/** The words over the columns of exports and statements. */
export const HEADINGS = {
  contributions: { en: 'Contributions', ar: 'العطاء' },
  envelopes: { en: 'Envelopes', ar: 'الأظرف' },
  date: { en: 'Date', ar: 'التاريخ' },
  name: { en: 'Name', ar: 'الاسم' },
  envelope: { en: 'Envelope Number', ar: 'رقم الظرف' },
  amount: { en: 'Amount', ar: 'المبلغ' },
  fund: { en: 'Fund', ar: 'الصندوق' },
  method: { en: 'Method', ar: 'طريقة الدفع' },
  check: { en: 'Check Number', ar: 'رقم الشيك' },
  batch: { en: 'Batch Number', ar: 'رقم الحافظة' },
  note: { en: 'Note', ar: 'ملاحظة' },
  total: { en: 'Total', ar: 'الإجمالي' },
  anonymous: { en: 'Anonymous', ar: 'فاعل خير' },
} satisfies Record<string, Text>;
