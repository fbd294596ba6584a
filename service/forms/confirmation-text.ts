import { Call } from '../framework/call';
import { ownWords } from '../framework/own-words';
import { Text } from '../framework/text';

const CONFIRMATION: Text = {
  en: '<p>Dear [FIRST_NAME],</p><p>Thank you for filling in "[FORM_NAME]". We have received your answers.</p>',
  ar: '<p>مرحبًا [FIRST_NAME]،</p><p>شكرًا لملء استمارة "[FORM_NAME]". لقد وصلتنا إجاباتك.</p>',
};

/** What the form's author has written, or our words in the reader's language. */
export function confirmationText(call: Call, written = ''): string {
  return ownConfirmation(written) || call.say(CONFIRMATION);
}

export function ownConfirmation(written: string): string {
  return ownWords(written, (say) => say(CONFIRMATION));
}
