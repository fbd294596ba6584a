/*
 * Starts the application without waiting for what the call returns.
 */
import { startApp } from './app/core/start/start-app';

void startApp();
