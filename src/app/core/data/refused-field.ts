import { escapedForPattern } from '../utilities/escaped-for-pattern';
import { usedNow } from '../utilities/used-now';
import type { JsonActionResult } from './json-action-result';

const REFUSED = 'pn-refused';

let forget = () => {};

/** Takes back what stands at a field, as the next try begins. */
export function forgetRefusedField(): void {
  forget();
}

/**
 * Puts the message of a refused value at the field that holds it, in whatever form that is. False when the screen has no
 * such field: the value was chosen elsewhere, or stands there in another shape.
 */
export function showAtField({ Field, Message }: JsonActionResult, body: unknown): boolean {
  const field = Field && Message ? fieldWith(valueAt(Field, body), Field.split('.').at(-1)!) : undefined;
  if (!field) return false;
  forget();
  const frame = field.closest('mat-form-field') ?? field;
  // What the service can't name as the screen does, it calls by its path, in the quotation marks of the language.
  const textContent = Message.replace(
    new RegExp(`(["„“«] ?)${escapedForPattern(Field!)}(?= ?["“”»])`),
    (_, opening: string) => opening + (nameOf(field) || Field!),
  );
  const message = Object.assign(document.createElement('span'), { className: 'pn-refusal', role: 'alert', textContent });
  const place = frame.querySelector('.mat-mdc-form-field-subscript-wrapper');
  if (place) place.append(message);
  else frame.after(message);
  frame.classList.add(REFUSED);
  const wasInvalid = field.getAttribute('aria-invalid');
  field.setAttribute('aria-invalid', 'true');
  forget = () => {
    forget = () => {};
    field.removeEventListener('input', forgetRefusedField);
    message.remove();
    frame.classList.remove(REFUSED);
    if (wasInvalid === null) field.removeAttribute('aria-invalid');
    else field.setAttribute('aria-invalid', wasInvalid);
  };
  field.addEventListener('input', forgetRefusedField);
  // It stands below its field, which may be higher than the screen.
  message.scrollIntoView({ behavior: 'smooth', block: 'center' });
  field.focus({ preventScroll: true });
  return true;
}

/** What was sent at a path such as "Guests.0.Name". */
function valueAt(path: string, body: unknown): unknown {
  return path.split('.').reduce((value, name) => (value as Record<string, unknown> | null | undefined)?.[name], body);
}

function nameOf(field: HTMLInputElement | HTMLTextAreaElement): string {
  const label = field.labels?.[0]?.textContent ?? field.getAttribute('aria-label') ?? field.placeholder;
  return label.replace('*', '').trim();
}

/** Forms name their fields in many ways, so the text itself is looked for; the name decides between equal ones. */
function fieldWith(value: unknown, name: string): HTMLInputElement | HTMLTextAreaElement | undefined {
  const text = typeof value === 'string' ? value.trim() : '';
  if (!text) return undefined;
  const fields = [...usedNow().querySelectorAll<HTMLInputElement | HTMLTextAreaElement>('input, textarea')].filter(
    (field) => field.value.trim() === text && field.getClientRects().length > 0,
  );
  const isNamed = (field: Element) =>
    [field.getAttribute('formcontrolname'), field.getAttribute('name'), field.id].includes(name);
  return fields.find(isNamed) ?? fields[0];
}
