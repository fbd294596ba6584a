import { NgModule } from '@angular/core';
import { MAT_FORM_FIELD_DEFAULT_OPTIONS } from '@angular/material/form-field';
import { RouterModule } from '@angular/router';
import { PublicRoutes } from './public.routes';

/** The pages for visitors who are not signed in. */
@NgModule({
  imports: [RouterModule.forChild(PublicRoutes)],
  providers: [{ provide: MAT_FORM_FIELD_DEFAULT_OPTIONS, useValue: { appearance: 'outline', floatLabel: 'auto' } }],
})
export class PublicModule {}
