export type Platform = 'ios' | 'android' | 'web';

/** What the phone shell puts on the page before the program starts. */
interface BridgeGlobal {
  getPlatform?(): Platform;
  isPluginAvailable?(name: string): boolean;
}

const ofPage = () => (globalThis as { Capacitor?: BridgeGlobal }).Capacitor;

/** The phone shell as far as it can be asked without loading a plug-in's script. */
export const bridge = {
  platform: (): Platform => ofPage()?.getPlatform?.() ?? 'web',
  has: (plugin: string): boolean => ofPage()?.isPluginAvailable?.(plugin) ?? false,
};
