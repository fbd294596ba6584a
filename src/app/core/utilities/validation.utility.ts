/** The validation attributes that the server writes, and the browser's own that do the same. */
const RULES: Readonly<Record<string, string>> = {
  'data-val-required': 'required',
  'data-val-minlength-min': 'minlength',
  'data-val-length-min': 'minlength',
  'data-val-maxlength-max': 'maxlength',
  'data-val-length-max': 'maxlength',
  'data-val-range-min': 'min',
  'data-val-range-max': 'max',
  'data-val-regex-pattern': 'pattern',
};

export class ValidationUtility {
  /** Reads the rules of a server-rendered form again, after its fields have changed. */
  applyValidations(selector: string): void {
    for (const field of document.querySelectorAll<HTMLInputElement>(`:is(${selector}) [data-val]`)) {
      field.setCustomValidity('');
      for (const rule of new Set(Object.values(RULES))) field.removeAttribute(rule);
      for (const [written, rule] of Object.entries(RULES)) {
        const value = field.getAttribute(written);
        if (value !== null) field.setAttribute(rule, rule === 'required' ? '' : value);
      }
    }
  }
}
