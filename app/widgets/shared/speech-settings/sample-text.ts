import { type TtsLanguage, TtsSampleSentences, type TtsVoice } from '../../../model/options/tts-languages';

/** What is spoken to try a voice: it introduces itself. What somebody has written stays, unless it is another introduction. */
export function sampleText(present: string, { language }: TtsLanguage, { description }: TtsVoice): string {
  const beginnings = Object.values(TtsSampleSentences).map(({ beginning }) => beginning.trim());
  const isOwn = present !== '' && !beginnings.some((beginning) => present.startsWith(beginning) || present.endsWith(beginning));
  return isOwn ? present : `${TtsSampleSentences[language].beginning} ${description}`;
}
