/*
 * Registers the volunteer screen as the module's only route, built by modalRoute so that it opens
 * as a dialog.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { EventVolunteerComponent } from './event-volunteer.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(EventVolunteerComponent)])] })
export class EventVolunteersModule {}
