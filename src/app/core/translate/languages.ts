/** One language of the program. The server knows it by its `id`, everything else by its `shortCode`. */
export interface LanguageOption {
  readonly id: number;
  readonly shortCode: string;
  readonly longCode: string;
  readonly dir: 'ltr' | 'rtl';
  /** Script libraries that must be on the page before the language is in force. */
  readonly scriptsToLoad: readonly string[];
  readonly display: string;
}

function language(id: number, longCode: string, display: string, dir: LanguageOption['dir'] = 'ltr'): LanguageOption {
  const [shortCode, country] = longCode.split('-');
  const culture = `widgetsCulture${shortCode[0].toUpperCase()}${shortCode[1]}${country}`;
  return { id, shortCode, longCode, dir, scriptsToLoad: longCode === 'en-US' ? [] : [culture], display };
}

export const languages: readonly LanguageOption[] = [
  language(2, 'ar-EG', 'العربية', 'rtl'),
  language(3, 'da-DK', 'Dansk'),
  language(4, 'de-DE', 'Deutsch'),
  language(1, 'en-US', 'English'),
  language(5, 'es-ES', 'Español'),
  language(6, 'fr-FR', 'Français'),
  language(7, 'it-IT', 'Italiano'),
  language(8, 'pt-BR', 'Português'),
  language(9, 'ro-RO', 'Română'),
  language(10, 'ru-RU', 'Русский'),
  language(11, 'zh-CN', '中文'),
];

export const defaultLanguage = languages.find((option) => option.shortCode === 'en')!;
