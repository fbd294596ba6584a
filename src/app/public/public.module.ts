import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LABEL_PLACE } from '@app/shared/forms/label-place';
import { PublicRoutes } from './public.routes';

/** The pages for visitors who are not signed in. */
@NgModule({
  imports: [RouterModule.forChild(PublicRoutes)],
  providers: [{ provide: LABEL_PLACE, useValue: 'auto' }],
})
export class PublicModule {}
