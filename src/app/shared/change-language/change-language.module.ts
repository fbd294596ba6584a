import { NgModule } from '@angular/core';
import { ChangeLanguageComponent } from './change-language.component';

@NgModule({ imports: [ChangeLanguageComponent], exports: [ChangeLanguageComponent] })
export class ChangeLanguageModule {}
