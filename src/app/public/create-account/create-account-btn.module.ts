/*
 * Passes the standalone sign-up button on to code that imports NgModules.
 */
import { NgModule } from '@angular/core';
import { CreateAccountBtnComponent } from './create-account-btn.component';

@NgModule({ imports: [CreateAccountBtnComponent], exports: [CreateAccountBtnComponent] })
export class CreateAccountBtnModule {}
