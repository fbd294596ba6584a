import { Text } from '../framework/text';

export const texts = {
  notFound: { en: 'This election was not found.', ar: 'لم يتم العثور على هذه الانتخابات.' },
  noCandidate: { en: 'This candidate was not found.', ar: 'لم يتم العثور على هذا المرشح.' },
  noReason: { en: 'Write the reason.', ar: 'اكتب السبب.' },
  removed: { en: 'The committee has removed this candidate.', ar: 'استبعدت اللجنة هذا المرشح.' },
  listIsFinal: {
    en: 'The candidates cannot be changed once election day has come.',
    ar: 'لا يمكن تغيير المرشحين بعد حلول يوم الانتخابات.',
  },
  nominated: { en: "You've been Nominated!", ar: 'لقد تم ترشيحك!' },
  pleaseAnswer: {
    en: 'You have been nominated for the {election}. Please confirm whether you are willing to serve on the Board.',
    ar: 'لقد تم ترشيحك في {election}. من فضلك أكّد استعدادك للخدمة في المجلس.',
  },
} satisfies Record<string, Text>;
