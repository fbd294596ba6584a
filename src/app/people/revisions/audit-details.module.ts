import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { AuditDetailsComponent } from './audit-details.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(AuditDetailsComponent)])] })
export class AuditDetailsModule {}
