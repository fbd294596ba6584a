/*
 * Registers one child route, built by modalRoute, that leads to the confession editor with dialog
 * size 'md'.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { modalRoute } from '@app/shared/dialogs/modal-route';
import { NewConfessionComponent } from './new-confession.component';

@NgModule({ imports: [RouterModule.forChild([modalRoute(NewConfessionComponent, { size: 'md' })])] })
export class NewConfessionModule {}
