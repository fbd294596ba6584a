import { inject } from '@angular/core';
import { MAT_FORM_FIELD_DEFAULT_OPTIONS, type MatFormFieldDefaultOptions } from '@angular/material/form-field';
import { provideLate } from '@app/core/base/provide-late';
import { LABEL_PLACE } from './label-place';

const settings = (): MatFormFieldDefaultOptions => ({ appearance: 'outline', floatLabel: inject(LABEL_PLACE) });

/* How fields look. Each area that has any imports this file; the production build names the one that forgot to. */
provideLate(MAT_FORM_FIELD_DEFAULT_OPTIONS, settings, 'environment');
