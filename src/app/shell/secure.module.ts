import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { secureRoutes } from './secure.routes';

/** The signed-in area. */
@NgModule({ imports: [RouterModule.forChild(secureRoutes)] })
export class SecureModule {}
