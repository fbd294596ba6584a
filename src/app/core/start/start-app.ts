import '../utilities/candidate-keys';
import './until-loaded';
import { EnvironmentProviders } from '@angular/core';
import { createApplication } from '@angular/platform-browser';
import { endEarlyAnswers } from '../data/early-answers';
import { nativeShell } from '../native/native-shell';
import { outliveTranslators } from '../translate/translated-pages';
import { AppComponent } from './app.component';
import { appConfig } from './app.config';

/** Starts the program with what higher folders add to it; a start that fails shows itself and offers another try. */
export async function startApp(...added: EnvironmentProviders[]): Promise<void> {
  outliveTranslators();
  try {
    const app = await createApplication({ providers: [...appConfig.providers, ...nativeShell.providers, ...added] });
    await nativeShell.start(app.injector, () => app.bootstrap(AppComponent));
    endEarlyAnswers();
  } catch (error) {
    console.error(error);
    document.querySelector('.start-failed')?.removeAttribute('hidden');
  }
}
