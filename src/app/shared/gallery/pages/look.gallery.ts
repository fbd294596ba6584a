/*
 * Offers the names of surface and text colors, together with a range of Material controls, so that
 * the look of the theme can be judged on one page. It holds no state that changes.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatCheckboxModule } from '@angular/material/checkbox';
import { MatChipsModule } from '@angular/material/chips';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInputModule } from '@angular/material/input';
import { MatMenuModule } from '@angular/material/menu';
import { MatRadioModule } from '@angular/material/radio';
import { MatSelectModule } from '@angular/material/select';
import { MatTabsModule } from '@angular/material/tabs';
import { IconComponent } from '../../icon/icon.component';

/**
 * Names are written without leading dashes; 'line' also occurs below as the variable --line, the
 * border of a swatch.
 */
const SURFACES = ['page', 'surface', 'surface-soft', 'line', 'primary', 'primary-fill', 'primary-tint', 'primary-tint-strong'];
const INKS = ['text', 'text-soft', 'primary-ink', 'good', 'bad', 'warn'];

@Component({
  imports: [
    IconComponent,
    MatButtonModule,
    MatCheckboxModule,
    MatChipsModule,
    MatFormFieldModule,
    MatInputModule,
    MatMenuModule,
    MatRadioModule,
    MatSelectModule,
    MatTabsModule,
  ],
  templateUrl: './look.gallery.html',
  styles: `
    .swatch {
      width: 8rem;
      height: 4rem;
      border: 1px solid var(--line);
      border-radius: var(--corner-s);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LookGallery {
  /**
   * A template can read only members of its component, so the module constants are exposed as
   * fields.
   */
  readonly surfaces = SURFACES;
  readonly inks = INKS;
}
