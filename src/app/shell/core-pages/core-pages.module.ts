import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { CorePagesRoutes } from './core-pages.routes';

/** The staff's pages under "Core". */
@NgModule({ imports: [RouterModule.forChild(CorePagesRoutes)] })
export class CorePagesModule {}
