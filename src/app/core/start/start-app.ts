import { createApplication } from '@angular/platform-browser';
import { AppComponent } from './app.component';
import { appConfig } from './app.config';

/** Starts the program; a start that fails shows itself and offers another try. */
export async function startApp(): Promise<void> {
  try {
    const app = await createApplication(appConfig);
    app.bootstrap(AppComponent);
  } catch (error) {
    console.error(error);
    document.querySelector('.start-failed')?.removeAttribute('hidden');
  }
}
