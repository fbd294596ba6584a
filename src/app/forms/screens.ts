export { FormFieldsComponent } from './fields/form-fields.component';
export { SubmissionDetailsModalService } from './submission/submission-details-modal.service';
export { SubmissionDetailsComponent } from './submission/submission-details.component';
