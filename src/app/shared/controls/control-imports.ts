import { ReactiveFormsModule } from '@angular/forms';
import { MatIconButton } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';

/** What the templates of these controls have in common. */
export const controlImports = [
  IconComponent,
  MatFormFieldModule,
  MatIconButton,
  MatInputModule,
  ReactiveFormsModule,
  TranslatePipe,
];
