export { PlaceholderPickerComponent } from './compose/placeholder-picker.component';
export { SmsCounterComponent } from './sms/sms-counter.component';
export { TemplateBuilderComponent } from './templates/template-builder.component';
export { CommunicationModule } from './send/communication.module';
