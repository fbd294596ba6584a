import { FormsModule } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { FieldLabelComponent } from '../field-label.component';

/** What the template of a field with one text box is made of. */
export const typedFieldImports = [FieldLabelComponent, FormsModule, MatFormFieldModule, MatInputModule, TranslatePipe];
