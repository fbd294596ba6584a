/** The alphabet of text messages (3GPP TS 23.038), and the characters that take two places in it. */
const BASIC = new Set(
  '@£$¥èéùìòÇ\nØø\rÅåΔ_ΦΓΛΩΠΨΣΘΞÆæßÉ !"#¤%&\'()*+,-./0123456789:;<=>?¡ABCDEFGHIJKLMNOPQRSTUVWXYZÄÖÑÜ§¿abcdefghijklmnopqrstuvwxyzäöñüà',
);
const EXTENDED = new Set('^{}\\[]~|€');

export type SmsEncoding = 'GSM_7BIT' | 'GSM_7BIT_EX' | 'UTF16';

const messageLength = { GSM_7BIT: 160, GSM_7BIT_EX: 160, UTF16: 70 };
/** Each part of a long message gives up some places to the header that joins the parts. */
const multiMessageLength = { GSM_7BIT: 153, GSM_7BIT_EX: 153, UTF16: 67 };

export interface SmsCount {
  encoding: SmsEncoding;
  length: number;
  per_message: number;
  remaining: number;
  messages: number;
}

/** A text's own words: how long a name will be is not known yet. */
export const withoutPlaceholders = (text: string): string => text.replace(/\[[^[\]]+\]/g, '');

/** Phones and word processors write these by themselves. One of them would take the whole text out of the basic alphabet. */
const PLAIN_MARKS: readonly (readonly [RegExp, string])[] = [
  [/[\u2018\u2019\u02BC]/g, "'"],
  [/[\u201C-\u201E]/g, '"'],
  [/[\u2010-\u2014]/g, '-'],
  [/\u2026/g, '...'],
  [/[\u00A0\u202F]/g, ' '],
];

/** A text as it goes out: with plain marks, if it then fits the basic alphabet, in which it costs less than half. */
export function sentText(text: string): string {
  const plain = PLAIN_MARKS.reduce((result, [mark, usual]) => result.replace(mark, usual), text);
  return SmsCounter.detectEncoding(plain) === 'UTF16' ? text : plain;
}

/** How long a text is on the network, and into how many parts it is split. */
export const SmsCounter = {
  count(text: string): SmsCount {
    const encoding = SmsCounter.detectEncoding(text);
    const length = text.length + (encoding === 'GSM_7BIT_EX' ? SmsCounter.countGsm7bitEx(text) : 0);
    const per_message = length > messageLength[encoding] ? multiMessageLength[encoding] : messageLength[encoding];
    const messages = Math.ceil(length / per_message);
    return { encoding, length, per_message, remaining: per_message * messages - length, messages };
  },

  detectEncoding(text: string): SmsEncoding {
    let encoding: SmsEncoding = 'GSM_7BIT';
    for (const character of text) {
      if (EXTENDED.has(character)) encoding = 'GSM_7BIT_EX';
      else if (!BASIC.has(character)) return 'UTF16';
    }
    return encoding;
  },

  countGsm7bitEx: (text: string): number => [...text].filter((character) => EXTENDED.has(character)).length,
};
