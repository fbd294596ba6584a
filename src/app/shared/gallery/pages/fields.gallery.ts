/*
 * Builds one sign-up form twice from the same factory: once with its validation rules and once
 * with the rules removed. Each field is a plain configuration object, and the getters collect the
 * value property of those objects, so the objects hold both the description and the answer. Three
 * flags keep the page's view, disabled and sent states.
 */
import { JsonPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { ControlType, MemberEntryType } from '@app/core/enums/enums';
import { CustomFieldComponent } from '../../custom-fields/custom-field.component';
import type { FieldConfig } from '../../custom-fields/field-config';
import { ScrollToInvalidControlDirective } from '../../form-directives/scroll-to-invalid-control.directive';
import { Validators } from '../../forms/validators';

/**
 * Turns texts into list entries with keys from 1 and display order from 0: listOf('Yes', 'A
 * little', 'No') gives keys 1, 2, 3 and orders 0, 1, 2. The order of the arguments is thus the
 * order of display, and inserting a text shifts the keys after it.
 */
const listOf = (...texts: string[]) => texts.map((Value, at) => ({ Key: at + 1, Value, DisplayOrder: at }));

const COUNTRIES = [
  'Australia',
  'Brazil',
  'Canada',
  'Denmark',
  'Egypt',
  'Ethiopia',
  'France',
  'Germany',
  'Italy',
  'Kenya',
  'Lebanon',
  'Sudan',
];

/**
 * Spread into a field to make it required. The spread copies only the reference, so these fields
 * share one validations array and it must not be changed in place. Fields that need just the first
 * of these validators build their own array instead.
 */
const required = { validations: Validators.requiredValidators };

/** A summer camp's sign-up, with a field of every kind. */
const campForm = (): FieldConfig[] => [
  { ControlType: ControlType.header, Alias: 'Summer camp' },
  {
    ControlType: ControlType.description,
    Alias: 'Ten days by the sea. <b>Places are few</b>, so send this before <a href="https://example.org">Easter</a>.',
  },
  { ControlType: ControlType.Name, Alias: 'Name', ...required },
  { ControlType: ControlType.Email, Alias: 'E-mail', ...required },
  { ControlType: ControlType.Phone, Alias: 'Phone' },
  { ControlType: ControlType.Address, Alias: 'Home address' },
  {
    ControlType: ControlType.DateField,
    Alias: 'Date of birth',
    maxValue: new Date(),
    validations: [Validators.requiredValidators[0]],
  },
  { ControlType: ControlType.TextField, Alias: 'School', ...required },
  { ControlType: ControlType.Numbers, Alias: 'How many years have you been to camp?' },
  {
    ControlType: ControlType.Select,
    Alias: 'T-shirt size',
    MemberFieldListValues: listOf('Small', 'Medium', 'Large'),
    ...required,
  },
  { ControlType: ControlType.Select, Alias: 'Country', MemberFieldListValues: listOf(...COUNTRIES) },
  {
    ControlType: ControlType.RadioGroup,
    Alias: 'Can you swim?',
    MemberFieldListValues: listOf('Yes', 'A little', 'No'),
    ...required,
  },
  {
    ControlType: ControlType.CheckboxGroup,
    Alias: 'What would you like to do?',
    MemberFieldListValues: listOf('Football', 'Choir', 'Painting', 'Cooking for everybody on the last evening'),
    validations: [Validators.requiredValidators[0]],
  },
  {
    ControlType: ControlType.CheckboxGroup,
    Alias: 'Languages',
    MemberFieldListValues: listOf(...COUNTRIES.map((name) => `The one of ${name}`)),
  },
  {
    ControlType: ControlType.TextArea,
    Alias: 'Allergies, medicines and anything else that we should know about before you come',
  },
  { ControlType: ControlType.Toggle, Alias: 'Photos of me may be published' },
  { ControlType: ControlType.FileUploader, Alias: 'Insurance card', MemberEntryType: MemberEntryType.File },
  { ControlType: ControlType.Signature, Alias: 'A parent signs here', MemberEntryType: MemberEntryType.File },
];

@Component({
  imports: [CustomFieldComponent, FormsModule, JsonPipe, MatButton, ScrollToInvalidControlDirective],
  templateUrl: './fields.gallery.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FieldsGallery {
  /**
   * campForm is a function so that each list gets its own field objects. With one shared array, an
   * answer stored on a field here could turn up in the other list. The latest date of birth is
   * also taken at this call, when the component is created.
   */
  readonly fields = campForm();
  /**
   * validations comes after the spread so that null replaces the rules of each field; the other
   * way round, they would survive.
   */
  readonly searchedFields = campForm().map((field) => ({ ...field, validations: null }));
  isView = false;
  isDisabled = false;
  isSent = false;

  /**
   * Gives a new array on each read, in the order of the fields, headers included. Only null and
   * undefined become null, so answers such as false, 0 or an empty string stay as they are.
   */
  get values(): unknown[] {
    return this.fields.map(({ value }) => value ?? null);
  }

  /**
   * Same rule as values, read from the second list.
   */
  get searchedValues(): unknown[] {
    return this.searchedFields.map(({ value }) => value ?? null);
  }
}
