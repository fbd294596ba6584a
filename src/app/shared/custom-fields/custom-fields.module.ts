import { NgModule } from '@angular/core';
import { CustomFieldComponent } from './custom-field.component';
import { FieldLabelComponent } from './field-label.component';

/** What a page needs to place fields; their controls come by their registry. */
@NgModule({ imports: [CustomFieldComponent, FieldLabelComponent], exports: [CustomFieldComponent, FieldLabelComponent] })
export class CustomFieldsModule {}
