export type * from './records/form-records';
export type * from './records/submission-records';
export { type FormUserEntryDto, type FormUserFieldItem, FormSubmitResult } from './records/user-entry';
export { FormFieldsService } from './fields/form-fields.service';
export { FormsService } from './forms.service';
