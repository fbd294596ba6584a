import { Routes } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { ManageServiceComponent } from './manage-service.component';
import { ServicesComponent } from './services.component';

export const servicesRoutes: Routes = [modalRoute(ServicesComponent, { closeOnClickOutSide: true })];
export const manageServiceRoutes: Routes = [modalRoute(ManageServiceComponent, { closeOnClickOutSide: true })];
