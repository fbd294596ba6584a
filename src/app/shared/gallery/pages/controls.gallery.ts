/*
 * Sets up sample data for trying out form controls, pickers, toggles and lists on one page. A
 * reactive form group holds the starting values of the inputs, while plain fields supply the
 * colors, calendars, segments and people that the external template can hand to the imported
 * components. Everything is built in memory when the component is created, and nothing here loads
 * or saves data.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInputModule } from '@angular/material/input';
import { AltImageComponent } from '../../alt-image/alt-image.component';
import { ColorPaletteComponent } from '../../color-palette/color-palette.component';
import { ColoredRecord, MultipleColorPaletteComponent } from '../../color-palette/multiple-color-palette.component';
import { ColorPickerComponent } from '../../color-picker/color-picker.component';
import { FieldErrorComponent } from '../../error/field-error.component';
import { PhoneNumberDirective } from '../../form-directives/phone-number.directive';
import { ScrollToInvalidControlDirective } from '../../form-directives/scroll-to-invalid-control.directive';
import { NavCharsListComponent } from '../../nav-chars/nav-chars-list.component';
import { PasswordStrengthComponent } from '../../password-strength/password-strength.component';
import { SegmentComponent } from '../../segment/segment.component';
import { AccordionToggleComponent } from '../../toggles/accordion-toggle.component';
import { SinglePluralTextComponent } from '../../toggles/single-plural-text.component';
import { SlideToggleComponent } from '../../toggles/slide-toggle.component';

const CALENDAR_COLORS = ['#AD1457', '#F4511E', '#E4C441', '#0B8043', '#3F51B5', '#8E24AA'];

@Component({
  imports: [
    AccordionToggleComponent,
    AltImageComponent,
    ColorPaletteComponent,
    ColorPickerComponent,
    FieldErrorComponent,
    MatFormFieldModule,
    MatInputModule,
    MultipleColorPaletteComponent,
    NavCharsListComponent,
    PasswordStrengthComponent,
    PhoneNumberDirective,
    ReactiveFormsModule,
    ScrollToInvalidControlDirective,
    SegmentComponent,
    SinglePluralTextComponent,
    SlideToggleComponent,
  ],
  templateUrl: './controls.gallery.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ControlsGallery {
  /**
   * The form starts out invalid, because phone is empty but required, while password already
   * passes. Since repeats is disabled, Angular leaves it out of form.value and out of the validity
   * check; getRawValue() still includes it.
   */
  readonly form = new FormGroup({
    password: new FormControl('Sunday', Validators.required),
    phone: new FormControl('', Validators.required),
    takesBookings: new FormControl(true),
    repeats: new FormControl({ value: false, disabled: true }),
    color: new FormControl('#3F51B5'),
    calendars: new FormControl([1, 2, 3, 4]),
    churchColor: new FormControl<string | null>(null),
    altText: new FormControl('The choir in front of the altar'),
  });
  /**
   * Ids count from 0 but names from 1, so index 3 becomes Id 3, "Calendar 4", color #0B8043, and
   * is the one entry with IsSystem set.
   */
  readonly calendars: ColoredRecord[] = CALENDAR_COLORS.map((Color, at) => ({
    Id: at,
    Name: `Calendar ${at + 1}`,
    Color,
    IsSystem: at === 3,
  }));
  readonly views = [
    { value: 1, title: 'common.all', icon: 'list' },
    { value: 2, title: 'common.groups', icon: 'users' },
    { value: 3, title: 'common.Notes', icon: 'sticky-note' },
  ];
  readonly people = ['Amir', 'adel', 'Bishoy', 'Mariam', 'Mina', 'Sara', 'مينا'].map((FullName) => ({ FullName }));
  /**
   * Starts as the same array as people, so it must be declared after it. Assign a new array to
   * narrow the list; changing this one in place would change people too.
   */
  shown = this.people;
}
