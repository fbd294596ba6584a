import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { ServiceIdGuard } from '@app/core/guards/service-id.guard';
import { WelcomeComponent } from './welcome.component';

/** The signed-in area. */
@NgModule({ imports: [RouterModule.forChild([{ path: '**', component: WelcomeComponent, canActivate: [ServiceIdGuard] }])] })
export class SecureModule {}
