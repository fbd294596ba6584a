import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { memberRoutes } from './member.routes';

/** The member area: the pages that a member reaches when signed in. */
@NgModule({ imports: [RouterModule.forChild(memberRoutes)] })
export class MyProfileModule {}
