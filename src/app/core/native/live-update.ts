import type { FetchLatestBundleResult } from '@capawesome/capacitor-live-update';

/** The channels that the update server knows. */
export const Channels = { production: 'ProductionV3', stage: 'StageV3' } as const;

type Bundle = FetchLatestBundleResult & { bundleId: string; downloadUrl: string };

const plugin = () => import('@capawesome/capacitor-live-update');

/** The newer files that `check` found. */
let found: Bundle | null = null;

/** Newer files of the program, fetched without a new version in the app store. */
export const liveUpdate = {
  /** Whether the channel has files that are newer than the running ones. */
  async check(): Promise<boolean> {
    const { LiveUpdate } = await plugin();
    const [latest, current, blocked] = await Promise.all([
      LiveUpdate.fetchLatestBundle(),
      LiveUpdate.getCurrentBundle(),
      LiveUpdate.getBlockedBundles(),
    ]);
    const isNew = !!latest.bundleId && latest.bundleId !== current.bundleId && !blocked.bundleIds.includes(latest.bundleId);
    found = isNew && latest.downloadUrl ? (latest as Bundle) : null;
    return !!found;
  },

  /**
   * True when every file is there. The plug-in refuses files that don't match their checksum or, by the shell's public key,
   * their signature; the server sends these with the answer that it checks, or only with the files themselves.
   */
  async download(onProgress: (percent: number) => void): Promise<boolean> {
    if (!found?.downloadUrl.startsWith('https://')) return false;
    const { LiveUpdate } = await plugin();
    const { bundleId, downloadUrl: url, artifactType, checksum, signature } = found;
    if ((await LiveUpdate.getDownloadedBundles()).bundleIds.includes(bundleId)) return true;
    const listening = await LiveUpdate.addListener('downloadBundleProgress', ({ progress }) =>
      onProgress(Math.round(progress * 100)),
    );
    try {
      await LiveUpdate.downloadBundle({ bundleId, url, artifactType, checksum, signature });
      return true;
    } finally {
      await listening.remove();
    }
  },

  /** Puts the downloaded files in place for the next load. */
  async extract(): Promise<void> {
    if (found) await (await plugin()).LiveUpdate.setNextBundle({ bundleId: found.bundleId });
  },

  async reload(): Promise<void> {
    await (await plugin()).LiveUpdate.reload();
  },

  /** Tells the plug-in that these files work. It waits some seconds for that, and then goes back to the former ones. */
  async confirm(): Promise<void> {
    await (await plugin()).LiveUpdate.ready();
  },

  async channel(): Promise<string | null> {
    return (await (await plugin()).LiveUpdate.getChannel()).channel;
  },

  async setChannel(channel: string): Promise<void> {
    await (await plugin()).LiveUpdate.setChannel({ channel });
  },
};
