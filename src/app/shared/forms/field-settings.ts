import './first-fault';
import { inject } from '@angular/core';
import { ErrorStateMatcher } from '@angular/material/core';
import { MAT_FORM_FIELD_DEFAULT_OPTIONS, type MatFormFieldDefaultOptions } from '@angular/material/form-field';
import { provideLate } from '@app/core/base/provide-late';
import { LABEL_PLACE } from './label-place';
import { SteadyErrors } from './steady-errors';

const settings = (): MatFormFieldDefaultOptions => ({ appearance: 'outline', floatLabel: inject(LABEL_PLACE) });

/* How fields look, and when they say what is wrong. Each area that has any imports this file; the production build names the one that forgot to. */
provideLate(MAT_FORM_FIELD_DEFAULT_OPTIONS, settings, 'environment');
provideLate(ErrorStateMatcher, () => inject(SteadyErrors));
