export { FormFieldsComponent } from './fields/form-fields.component';
