export enum LetterTemplateType {
  Mail = 1,
  Letter = 2,
  Form = 3,
}

/** A text that is kept for use again. A screen starts with its kind alone and, for a form's letters, the form. */
export interface LetterTemplateDto {
  TemplateType: LetterTemplateType;
  /** 0 until it is saved. */
  Id?: number;
  Name?: string;
  /** The body, as HTML. */
  Template?: string;
  /** Only an e-mail has one. */
  Subject?: string;
  FormId?: number | null;
}
