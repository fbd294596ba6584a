import { EnvironmentProviders, makeEnvironmentProviders, ModuleWithProviders, NgModule } from '@angular/core';
import { provideTranslateLoader, provideTranslateParser, provideTranslateService, TranslatePipe } from '@ngx-translate/core';
import { MessageParser } from './message-parser';
import { TextsLoader } from './texts-loader';

/** Configures the texts once, for the whole run. `LanguageSwitcherResolver` puts a language into force. */
export function provideTexts(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideTranslateService({
      loader: provideTranslateLoader(TextsLoader),
      parser: provideTranslateParser(MessageParser),
    }),
  ]);
}

/** Gives the templates of a module the translation pipe. */
@NgModule({ imports: [TranslatePipe], exports: [TranslatePipe] })
export class TranslationModule {
  static forRoot(): ModuleWithProviders<TranslationModule> {
    return { ngModule: TranslationModule, providers: [provideTexts()] };
  }

  static forChild(): ModuleWithProviders<TranslationModule> {
    return { ngModule: TranslationModule };
  }
}
