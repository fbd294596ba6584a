import { ControlType, MemberEntryType, MemberFieldKey } from './enums';

interface ControlKind {
  /** What an answer is stored and compared as. */
  answer: MemberEntryType;
  /** The key of a form's field of this kind that stands for none of the profile; without one, forms have no such field. */
  formKey?: MemberFieldKey;
  /** It is only read. */
  isText?: true;
  /** Its answer is a record of parts. */
  hasParts?: true;
}

/** Each kind of field that a church places on forms or adds to its people. */
export const CONTROL_KINDS: Record<ControlType, ControlKind> = {
  [ControlType.header]: { answer: MemberEntryType.Text, formKey: MemberFieldKey.Title, isText: true },
  [ControlType.description]: { answer: MemberEntryType.Text, formKey: MemberFieldKey.Description, isText: true },
  [ControlType.section]: { answer: MemberEntryType.Text, isText: true },
  [ControlType.TextField]: { answer: MemberEntryType.Text, formKey: MemberFieldKey.TextField },
  [ControlType.TextArea]: { answer: MemberEntryType.Text, formKey: MemberFieldKey.TextArea },
  [ControlType.Name]: { answer: MemberEntryType.Text, hasParts: true },
  [ControlType.Email]: { answer: MemberEntryType.Text },
  [ControlType.Phone]: { answer: MemberEntryType.Text },
  [ControlType.Address]: { answer: MemberEntryType.Text, hasParts: true },
  [ControlType.Numbers]: { answer: MemberEntryType.Number, formKey: MemberFieldKey.Numbers },
  [ControlType.DateField]: { answer: MemberEntryType.Date, formKey: MemberFieldKey.DateField },
  [ControlType.Select]: { answer: MemberEntryType.List, formKey: MemberFieldKey.Select },
  [ControlType.ComboBox]: { answer: MemberEntryType.List },
  [ControlType.CheckboxGroup]: { answer: MemberEntryType.List, formKey: MemberFieldKey.CheckboxGroup },
  [ControlType.RadioGroup]: { answer: MemberEntryType.List, formKey: MemberFieldKey.RadioGroup },
  [ControlType.FileUploader]: { answer: MemberEntryType.File, formKey: MemberFieldKey.FileUploader },
  [ControlType.Signature]: { answer: MemberEntryType.File, formKey: MemberFieldKey.Signature },
  [ControlType.Toggle]: { answer: MemberEntryType.Boolean },
};

/** The kinds that are drawn as a control; a section is a frame around them, and a combo box has a field of its own. */
export type DrawnControl = Exclude<ControlType, ControlType.section | ControlType.ComboBox>;

const kindOf = ({ ControlType: type }: { ControlType: number }): ControlKind | undefined => CONTROL_KINDS[type as ControlType];

/** Headers and descriptions are only read. */
export function takesAnswer(field: { ControlType: number }): boolean {
  return !kindOf(field)?.isText;
}

/** A name's answer and an address's are records of parts. */
export function hasParts(field: { ControlType: number }): boolean {
  return !!kindOf(field)?.hasParts;
}
