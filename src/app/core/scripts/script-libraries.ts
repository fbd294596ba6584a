import { settings } from '../settings/settings';

export interface ScriptLibrary {
  /** The id of the script element. */
  readonly id?: string;
  readonly js?: string;
  readonly css?: string;
}

/** Part of the program's own files: there is nothing to wait for. */
const bundled: ScriptLibrary = {};

/** Changes with the style sheets below; the build puts it here. */
declare const STYLES_VERSION: string;

/** Style sheets of our own that only some pages need; the build writes them under these names. */
const ownStyles = (name: string): ScriptLibrary => ({ css: `${name}.css?v=${STYLES_VERSION}` });

const cultures = ['ArEG', 'DaDK', 'DeDE', 'EsES', 'FrFR', 'ItIT', 'PtBR', 'RoRO', 'RuRU', 'ZhCN'];

/** Everything that a page can ask for by name. */
export const scriptLibraries: Readonly<Record<string, ScriptLibrary>> = {
  widgetsAll: bundled,
  widgetsDatepicker: bundled,
  widgetsEditor: bundled,
  widgetsQr: bundled,
  widgetsUpload: bundled,
  ...Object.fromEntries(cultures.map((culture) => [`widgetsCulture${culture}`, bundled])),
  maps: ownStyles('maps'),
  richTextEditor: ownStyles('rich-text-editor'),
  tour: ownStyles('tour'),
  stripe: { js: settings.stripeScriptUrl },
  googleMaps: { js: settings.googleMapsUrl },
  chatSupport: {
    id: 'ze-snippet',
    js: settings.keys.supportChat && `${settings.supportChatUrl}?key=${settings.keys.supportChat}`,
  },
  monitoringAgent: { js: settings.keys.monitoringAgent && settings.monitoringAgentUrl },
};
