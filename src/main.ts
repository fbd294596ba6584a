import './app/core/base/install-helpers';
import { startApp } from './app/core/start/start-app';
import { provideDialogs } from './app/shared/dialogs/provide-dialogs';

void startApp(provideDialogs());
