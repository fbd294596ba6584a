import './app/core/base/install-helpers';
import { startApp } from './app/core/start/start-app';

void startApp();
