export interface TtsVoice {
  /** Shown name. */
  description: string;
  /** Voice id of the speech service. */
  value: string;
}

export interface TtsLanguage {
  /** Country code of the flag picture. */
  flag: string;
  /** Language code; two entries may share one (Deutsch, Schweizerdeutsch). */
  language: string;
  languageName: string;
  voices: TtsVoice[];
  direction: 'ltr' | 'rtl';
}

/** The speech service names its voices by locale and given name. */
function voices(locale: string, names: string): TtsVoice[] {
  return names.split(' ').map((name) => ({
    // "Cora" has always been offered as "Core".
    description: name === 'Cora' ? 'Core' : name,
    value: `${locale}-${name}Neural`,
  }));
}

export const TtsLanguages: TtsLanguage[] = [
  {
    flag: 'de',
    language: 'de',
    languageName: 'Deutsch',
    voices: voices('de-DE', 'Conrad Amala Bernd Christoph Elke Gisela Kasper Katja Killian Klarissa Klaus Louisa Maja Ralf Tanja'),
    direction: 'ltr',
  },
  { flag: 'ch', language: 'de', languageName: 'Schweizerdeutsch', voices: voices('de-CH', 'Leni Jan'), direction: 'ltr' },
  {
    flag: 'gb',
    language: 'en',
    languageName: 'British English',
    voices: voices('en-GB', 'Abbi Alfie Bella Elliot Ethan Hollie Libby Noah Oliver Olivia Ryan Sonia Thomas'),
    direction: 'ltr',
  },
  {
    flag: 'us',
    language: 'en',
    languageName: 'American English',
    voices: voices(
      'en-US',
      'Amber Andrew Aria Ashley Ava Brandon Brian Christopher Cora Davis Elizabeth Emma Eric Guy Jacob Jane Jason Jenny Michelle Monica Nancy Roger Sara Steffan Tony',
    ),
    direction: 'ltr',
  },
  { flag: 'ru', language: 'ru', languageName: 'Русский', voices: voices('ru-RU', 'Dariya Dmitry Svetlana'), direction: 'ltr' },
  { flag: 'tr', language: 'tr', languageName: 'Türkçe', voices: voices('tr-TR', 'Ahmet Emel'), direction: 'ltr' },
  { flag: 'ua', language: 'uk', languageName: 'українська', voices: voices('uk-UA', 'Ostap Polina'), direction: 'ltr' },
  {
    flag: 'sa',
    language: 'ar',
    languageName: 'العربية (المملكة العربية السعودية)',
    voices: voices('ar-SA', 'Hamed Zariyah'),
    direction: 'rtl',
  },
];

export function languageOfVoice(voice: string): TtsLanguage | undefined {
  return TtsLanguages.find(({ voices }) => voices.some(({ value }) => value === voice));
}

/** How a voice introduces itself, by language code: the opening, a blank and the voice's name. */
export const TtsSampleSentences: Record<string, { beginning: string; ltr: boolean }> = {
  de: { beginning: 'Mein Name ist', ltr: true },
  en: { beginning: 'My name is', ltr: true },
  ru: { beginning: 'Меня зовут', ltr: true },
  tr: { beginning: 'Benim adım', ltr: true },
  uk: { beginning: 'Мене звати', ltr: true },
  ar: { beginning: 'اسمي', ltr: false },
};
