import { Refusal } from '../framework/answer';
import { Text, Values } from '../framework/text';

export const words = {
  notFound: { en: 'This registration was not found.', ar: 'لم يتم العثور على هذا الحجز.' },
  signIn: { en: 'Please log in to open this registration.', ar: 'من فضلك سجّل الدخول لفتح هذا الحجز.' },
  closed: { en: 'Registration for this event is closed.', ar: 'الحجز في هذا الحدث مغلق.' },
  over: { en: 'It is too late to register: the event is over.', ar: 'فات وقت الحجز: انتهى الحدث.' },
  full: { en: 'This event is fully registered.', ar: 'اكتمل العدد في هذا الحدث.' },
  fewSeats: { en: 'There are not enough places left. Available: {count}.', ar: 'الأماكن المتبقية لا تكفي. المتاح: {count}.' },
  nobody: { en: 'Please add the people to register.', ar: 'من فضلك أضف الأشخاص المراد الحجز لهم.' },
  noPerson: { en: 'You cannot register this person.', ar: 'لا يمكنك الحجز لهذا الشخص.' },
  alreadyBooked: { en: '{name} is already registered in this occurrence.', ar: 'سبق الحجز لـ {name} في هذا الموعد.' },
  alreadyBookedOwn: {
    en: '{name} is already registered in this occurrence. The link in the confirmation e-mail leads to the registration; members also find it under "My Bookings".',
    ar: 'سبق الحجز لـ {name} في هذا الموعد. يؤدي الرابط في رسالة التأكيد إلى الحجز، ويجده الأعضاء أيضًا ضمن "حجوزاتي".',
  },
  bookedByAnother: {
    en: 'Somebody else has already registered {name} in this occurrence.',
    ar: 'سبق أن حجز شخص آخر لـ {name} في هذا الموعد.',
  },
  unreachable: {
    en: 'Please enter an e-mail address or a mobile number for one of the guests.',
    ar: 'من فضلك أدخل بريدًا إلكترونيًا أو رقم موبايل لأحد الضيوف.',
  },
  tooSoon: {
    en: '{name} already had a registration in {days} days.',
    ar: 'لدى {name} حجز سابق خلال {days, plural, one{يوم واحد} two{يومين} few{# أيام} many{# يومًا} other{# يوم}}.',
  },
  notAllowed: { en: '{name} is not allowed to register in this event.', ar: 'الحجز في هذا الحدث غير مسموح لـ {name}.' },
  noGuests: { en: 'This event takes no guests.', ar: 'هذا الحدث لا يقبل الضيوف.' },
  badGuest: {
    en: 'A guest needs a first and a last name; an e-mail address or a mobile number must be valid.',
    ar: 'أدخل الاسم الأول واسم العائلة للضيف، وتأكد من صحة البريد الإلكتروني ورقم الموبايل.',
  },
  noTicket: { en: 'Please choose a ticket for {name}.', ar: 'من فضلك اختر تذكرة لـ {name}.' },
  noForm: { en: 'Please fill in the required info for {name}.', ar: 'من فضلك املأ البيانات المطلوبة لـ {name}.' },
  noDonations: { en: 'This event takes no donations.', ar: 'هذا الحدث لا يقبل التبرعات.' },
  noCancel: { en: "The event can't be canceled now.", ar: 'لا يمكن إلغاء الحجز الآن.' },
  cancelled: { en: 'The registration was cancelled.', ar: 'تم إلغاء الحجز.' },
  released: {
    en: 'This registration is no longer held. Nothing was charged. Please register again.',
    ar: 'لم يعد هذا الحجز قائمًا ولم يُخصم أي مبلغ. من فضلك احجز مرة أخرى.',
  },
  nothingOwed: { en: 'There is nothing left to pay for this registration.', ar: 'لا يوجد مبلغ متبقٍ لهذا الحجز.' },
  badAmount: { en: 'The amount must be between {least} and {most}.', ar: 'يجب أن يكون المبلغ بين {least} و{most}.' },
  paidMeanwhile: {
    en: 'This payment was changed meanwhile. Nothing was saved.',
    ar: 'تغيرت هذه الدفعة في هذه الأثناء. لم يتم حفظ أي شيء.',
  },
  amountSaved: { en: 'The payment was saved.', ar: 'تم حفظ الدفعة.' },
  notForNamed: { en: 'People cannot be added to this event by name.', ar: 'لا يمكن إضافة أشخاص إلى هذا الحدث بالاسم.' },
  added: { en: 'The person was added.', ar: 'تمت إضافة الشخص.' },
  removed: { en: 'The person was removed.', ar: 'تمت إزالة الشخص.' },
  noGuest: { en: 'This guest was not found.', ar: 'لم يتم العثور على هذا الضيف.' },
  resent: { en: 'Confirmations sent: {count}.', ar: 'عدد رسائل التأكيد المرسلة: {count}.' },
  noAddress: { en: 'None of these registrations has an e-mail address.', ar: 'لا يوجد بريد إلكتروني لأي من هذه الحجوزات.' },
  mailSubject: { en: 'Your registration: {event}', ar: 'حجزك: {event}' },
  mail: {
    en: '<p>You are registered for <b>[EVENT]</b> on [DAY]: [PEOPLE].</p><p>Registration ID: <b>[NUMBER]</b>. The link leads to your QR code, which might be needed at the entrance.</p>',
    ar: '<p>تم الحجز في <b>[EVENT]</b> يوم [DAY]: [PEOPLE].</p><p>رقم الحجز: <b>[NUMBER]</b>. يؤدي الرابط إلى رمز QR الذي قد تحتاجه عند الدخول.</p>',
  },
  held: {
    en: 'Please pay within an hour, or your registration will be cancelled.',
    ar: 'من فضلك ادفع خلال ساعة، وإلا سيُلغى حجزك.',
  },
  paidMail: {
    en: '<p>Thank you. We have received <b>[SUM]</b> for your registration [NUMBER]: <b>[EVENT]</b>, [DAY].</p>',
    ar: '<p>شكرًا لك. استلمنا <b>[SUM]</b> لحجزك رقم [NUMBER]: <b>[EVENT]</b>، [DAY].</p>',
  },
  releasedMail: {
    en: '<p>Your registration [NUMBER] for <b>[EVENT]</b> on [DAY] was cancelled, because no payment arrived. You are welcome to register again.</p>',
    ar: '<p>تم إلغاء حجزك رقم [NUMBER] في <b>[EVENT]</b> يوم [DAY] لعدم وصول الدفع. يسعدنا أن تحجز من جديد.</p>',
  },

  people: { en: 'People', ar: 'الأشخاص' },
  payments: { en: 'Ticket Payments', ar: 'مدفوعات التذاكر' },
  name: { en: 'Name', ar: 'الاسم' },
  mobile: { en: 'Mobile', ar: 'الموبايل' },
  email: { en: 'Email', ar: 'البريد الإلكتروني' },
  number: { en: 'Registration ID', ar: 'رقم الحجز' },
  tickets: { en: 'Tickets', ar: 'التذاكر' },
  method: { en: 'Payment Method', ar: 'طريقة الدفع' },
  checkNo: { en: 'Check Number', ar: 'رقم الشيك' },
  paid: { en: 'Paid', ar: 'المدفوع' },
  remaining: { en: 'Remaining', ar: 'المتبقي' },
  donation: { en: 'Donation', ar: 'التبرع' },
  cash: { en: 'Cash', ar: 'نقدًا' },
  online: { en: 'Online', ar: 'عبر الإنترنت' },
  card: { en: 'Card', ar: 'بطاقة' },
  check: { en: 'Check', ar: 'شيك' },
} satisfies Record<string, Text>;

export function refuse(reason: keyof typeof words, values?: Values): never {
  throw new Refusal(words[reason], values);
}
