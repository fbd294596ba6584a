/** Names as they are written in Latin and, where the family uses it, in Arabic letters. */
export interface NameStock {
  male: readonly string[];
  female: readonly string[];
  family: readonly string[];
}

/**
 * Names must be parted by exactly one space, as a second one would put an empty name into the
 * list.
 */
const words = (text: string): string[] => text.split(' ');

export const latinNames: NameStock = {
  male: words(
    'James Daniel Michael David Thomas Samuel Andrew Peter Joseph Benjamin Matthew Luke Nathan Simon Paul Oliver Henry Jack Ethan Caleb Isaac Aaron Mark Stephen Philip Robert Edward George Adam Noah',
  ),
  female: words(
    'Mary Sarah Anna Elizabeth Rachel Grace Hannah Emily Olivia Ruth Esther Rebecca Julia Clara Sophia Lydia Naomi Abigail Martha Helen Laura Alice Emma Lucy Charlotte Catherine Joanna Eva Miriam Susan',
  ),
  family: words(
    'Walker Bennett Harris Collins Morgan Foster Hughes Carter Brooks Sullivan Parker Reed Murphy Turner Coleman Hayes Fisher Ellis Wright Palmer Grant Russell Warren Hamilton Barnes Fleming Shaw Lambert Porter Quinn',
  ),
};

/** Pairs of the Latin and the Arabic writing. */
const arabicPairs = {
  male: 'Mina:مينا Kyrillos:كيرلس Beshoy:بيشوي George:جورج Marcos:مرقس Youssef:يوسف Boutros:بطرس Karim:كريم Fady:فادي Ramy:رامي Tamer:تامر Maged:ماجد Hany:هاني Sameh:سامح Nabil:نبيل Emad:عماد',
  female:
    'Mariam:مريم Marina:مارينا Irini:إيريني Demiana:دميانة Verena:فيرينا Nadia:نادية Mona:منى Hoda:هدى Sandra:ساندرا Christine:كريستين Nevine:نيفين Amal:أمل Rania:رانيا Martina:مارتينا Salma:سلمى Engy:إنجي',
  family:
    'Girgis:جرجس Hanna:حنا Ibrahim:إبراهيم Mikhail:ميخائيل Tadros:تادرس Wahba:وهبة Shenouda:شنودة Fahmy:فهمي Naguib:نجيب Sidhom:سيدهم Guirguis:غرغوريوس Habib:حبيب',
};

/**
 * Side 0 gives the Latin half of each pair and side 1 the Arabic half, so a name itself may hold
 * neither a space nor a colon.
 */
const split = (pairs: string, side: 0 | 1): string[] => words(pairs).map((pair) => pair.split(':')[side]);

/**
 * Holds only Latin spellings, each of which can be looked up again with `arabic`.
 */
export const coptic: NameStock = {
  male: split(arabicPairs.male, 0),
  female: split(arabicPairs.female, 0),
  family: split(arabicPairs.family, 0),
};

/**
 * First names and family names share one map. If a Latin spelling stood in two lists, the later
 * pair would win for both.
 */
const inArabic = new Map(
  Object.values(arabicPairs).flatMap((pairs) => words(pairs).map((pair) => pair.split(':') as [string, string])),
);

/**
 * Gives an empty string for a name without a pair, such as Walker. George is in both stocks and is
 * found either way, so a caller has to check the stock itself.
 */
export const arabic = (name: string): string => inArabic.get(name) ?? '';
