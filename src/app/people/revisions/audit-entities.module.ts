import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { AuditEntitiesComponent } from './audit-entities.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(AuditEntitiesComponent)])] })
export class AuditEntitiesModule {}
