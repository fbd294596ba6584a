import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { EventParticipantsComponent } from './event-participants.component';

@NgModule({
  imports: [RouterModule.forChild([modalRoute(EventParticipantsComponent, { size: 'lg', closeOnClickOutSide: false })])],
})
export class EventParticipantsModule {}
