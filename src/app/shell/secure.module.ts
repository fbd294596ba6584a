import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { WelcomeComponent } from './welcome.component';

/** The signed-in area. */
@NgModule({ imports: [RouterModule.forChild([{ path: '**', component: WelcomeComponent }])] })
export class SecureModule {}
