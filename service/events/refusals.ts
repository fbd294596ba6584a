import { Refusal } from '../framework/answer';
import { Text, Values } from '../framework/text';

const REASONS = {
  noTitle: { en: 'Please give the event a title.', ar: 'من فضلك أدخل عنوانًا للحدث.' },
  noTimes: { en: 'Please say when the event starts and ends.', ar: 'من فضلك حدّد بداية الحدث ونهايته.' },
  endBeforeStart: { en: 'The end must be after the start.', ar: 'يجب أن تكون النهاية بعد البداية.' },
  badSession: {
    en: 'Every session needs a topic, a start and an end that is not before it.',
    ar: 'تحتاج كل جلسة إلى موضوع وبداية ونهاية لا تسبقها.',
  },
  noRepeatDay: { en: 'Please choose the days on which the event repeats.', ar: 'من فضلك اختر الأيام التي يتكرر فيها الحدث.' },
  neverHappens: { en: 'The repeat ends before its first occurrence.', ar: 'ينتهي التكرار قبل أول موعد له.' },
  startsLater: {
    en: 'This event has occurrences already, so it cannot start later.',
    ar: 'لهذا الحدث مواعيد بالفعل، لذا لا يمكن تأخير بدايته.',
  },
  endsTooEarly: {
    en: 'People are recorded for an occurrence after this end date. Delete that occurrence first.',
    ar: 'يوجد حجز أو حضور في موعد بعد تاريخ الانتهاء هذا. احذف ذلك الموعد أولًا.',
  },
  noCalendar: { en: 'Please choose a calendar.', ar: 'من فضلك اختر تقويمًا.' },
  noGroups: { en: 'Please choose the groups that attend.', ar: 'من فضلك اختر المجموعات التي تحضر.' },
  noForm: { en: 'Please choose the form whose respondents attend.', ar: 'من فضلك اختر الاستمارة التي يحضر من ملأوها.' },
  goneChoice: {
    en: 'One of the chosen groups, forms, fields or managers is not available.',
    ar: 'إحدى المجموعات أو الاستمارات أو الحقول المختارة أو أحد المسؤولين عن الحدث غير متاح.',
  },
  badPlace: { en: 'This place is not on the map.', ar: 'هذا المكان غير موجود على الخريطة.' },
  tooFewSeats: { en: '{count} seats are taken already.', ar: 'عدد الأماكن المحجوزة بالفعل: {count}.' },
  noCancelHours: {
    en: 'Please say how many hours before the start cancelling ends.',
    ar: 'من فضلك حدّد قبل كم ساعة من البداية يتوقف الإلغاء.',
  },
  badTickets: {
    en: 'A paid event needs a ticket type, and several ticket types need a name each.',
    ar: 'يحتاج الحدث المدفوع إلى نوع تذكرة، ويحتاج كل نوع إلى اسم عند تعددها.',
  },
  bookedTicket: { en: 'A ticket type that has been booked cannot be removed.', ar: 'لا يمكن حذف نوع تذكرة تم حجزه.' },
  bookedForFree: {
    en: 'People have registered for free, so the event cannot become a paid one.',
    ar: 'توجد حجوزات مجانية، لذا لا يمكن جعل الحدث مدفوعًا.',
  },
  paidPlaces: {
    en: 'People have paid {amount} for "{name}". It can be deleted once that money is recorded as given back.',
    ar: 'دُفع {amount} مقابل "{name}". يمكن حذفه بعد تسجيل رد هذا المبلغ.',
  },
  minimumTooHigh: { en: 'The minimum payment is above the ticket prices.', ar: 'الحد الأدنى للدفع أعلى من أسعار التذاكر.' },
  badAccount: { en: 'The payment account is not an e-mail address.', ar: 'حساب الدفع ليس عنوان بريد إلكتروني.' },
  badDonation: { en: 'A donation needs a title and a fund.', ar: 'يحتاج التبرع إلى عنوان وصندوق.' },
  noRegistration: { en: 'This event takes no registrations.', ar: 'هذا الحدث لا يقبل الحجز.' },
} satisfies Record<string, Text>;

/** Ends a change of an event with the reason why it can't be saved. */
export function refuse(reason: keyof typeof REASONS, values?: Values): never {
  throw new Refusal(REASONS[reason], values);
}
