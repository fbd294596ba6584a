import '@app/shared/dialogs/dialog-settings';
import '@app/shared/forms/field-settings';
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { provideEffects } from '@ngrx/effects';
import { FcmEffects } from '@app/communication';
import { secureRoutes } from './secure.routes';

/** The signed-in area. */
@NgModule({ imports: [RouterModule.forChild(secureRoutes)], providers: [provideEffects(FcmEffects)] })
export class SecureModule {}
