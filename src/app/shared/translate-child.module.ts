import { NgModule } from '@angular/core';
import { TranslationModule } from '@app/core/translate/translation.module';

/** Translation for the templates of a module that loads later than the program. */
@NgModule({ imports: [TranslationModule], exports: [TranslationModule] })
export class TranslateChildModule {}
