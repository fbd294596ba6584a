import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { forStaff } from '@app/core/start/for-staff';
import { CorePagesRoutes } from './core-pages.routes';

/** The staff's pages under "Core". Members come here for their notifications, which must not bring them the rest. */
@NgModule({ imports: [RouterModule.forChild(CorePagesRoutes.map(forStaff))] })
export class CorePagesModule {}
