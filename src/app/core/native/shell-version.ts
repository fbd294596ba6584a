import { compareVersions } from '../utilities/versions';
import { bridge } from './bridge';
import { App } from './device-groups';

/** Whether the installed shell is newer than the last one without a feature. False in a browser. */
export async function isShellNewerThan(references: { ios: string; android: string }): Promise<boolean> {
  const platform = bridge.platform();
  return platform !== 'web' && compareVersions(references[platform], (await App.getInfo()).version);
}
