import { type FirebaseApp, getApps, initializeApp } from '@firebase/app';
import { settings } from '../settings/settings';

/** The deployment's project at the provider of push messages and the realtime database. */
export function providerApp(): FirebaseApp {
  const { vapidKey: _, ...project } = settings.pushProject;
  return getApps()[0] ?? initializeApp(project);
}
