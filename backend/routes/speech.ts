/*
 * Speaks texts after replacing words that would be pronounced wrongly, and keeps the list of those
 * words. One of the two speaking routes also counts new recordings per person and day. The
 * replaced text is what gets spoken and what the kept recording is looked up by, so `toSpeak` has
 * to come before both.
 */
import { existsSync } from 'node:fs';
import type { FastifyInstance } from 'fastify';
import { nextHeard } from './local';
import { Refusal } from '../store/refusal';
import { fields } from '../store/schema';
import type { Services } from '../server';
import type { Store } from '../store/store';
import { keptSpeech, speak, type SpeechRequest } from '../media/speech';

const speech = { schema: { body: fields({ text: 'string', voice: 'string', speed: 'number' }) } };

/** Words that are spoken as others: names, abbreviations, foreign words. */
type Replacements = Record<string, string>;
const replacementsOf = (store: Store) => store.records<{ id: string; replacements: Replacements }>('word replacements');

/** The text as it is to be spoken. Only whole words are replaced, and no replacement a second time. */
function pronounced(store: Store, text: string): string {
  const replacements = replacementsOf(store).get('global')?.replacements ?? {};
  // Longest first, because a pattern takes the first alternative that fits: "Dr. med." has to be
  // tried before "Dr.".
  const words = Object.keys(replacements).sort((a, b) => b.length - a.length);
  if (!words.length) return text;
  // Words may contain signs like the dot, which would otherwise match any character.
  const anyWord = words.map((word) => word.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')).join('|');
  // The surroundings are checked for letters and digits of any script, umlauts included: "EU" is
  // replaced in "EU-weit" but not in "EUROPA". All is done in one pass, so replacements aren't
  // searched again.
  return text.replace(new RegExp(`(?<![\\p{L}\\p{N}])(${anyWord})(?![\\p{L}\\p{N}])`, 'gu'), (word) => replacements[word] ?? word);
}

/** Turns texts into speech. Speech can't be recognised here: `stt` answers what `/local/heard` was told before. */
export function speechRoutes(core: FastifyInstance, { store, dailySpeechLimit }: Services): void {
  const counts = store.records<{ id: string; day: string; count: number }>('speech counts');

  const toSpeak = (request: SpeechRequest) => ({ ...request, text: pronounced(store, request.text) });
  core.get('/text-to-speech/word-replacements/global', async () => ({
    replacements: replacementsOf(store).get('global')?.replacements ?? {},
  }));
  core.put<{ Body: { replacements: Replacements } }>(
    '/text-to-speech/word-replacements/global',
    { schema: { body: fields({ replacements: 'object' }) } },
    async ({ body }) => {
      // Flattens words and replacements into one list, so neither may be blank. An empty object
      // passes and clears the list.
      const texts = Object.entries(body.replacements).flat();
      if (!texts.every((text) => typeof text === 'string' && text.trim())) throw new Refusal(400, 'Ein Wort oder sein Ersatz fehlt.');
      replacementsOf(store).put({ id: 'global', replacements: body.replacements });
    },
  );

  core.post<{ Body: SpeechRequest }>('/tts', speech, async ({ body }, reply) =>
    reply.type('audio/mpeg').send(await speak(store, toSpeak(body))),
  );

  core.post<{ Body: SpeechRequest }>('/tts/limit', speech, async ({ body: request, asker }, reply) => {
    const body = toSpeak(request);
    // Asked before speaking, as the recording may exist afterwards. What is kept already costs
    // nothing.
    const isNew = !existsSync(keptSpeech(store, body));
    // The day changes at midnight UTC.
    const day = new Date().toISOString().slice(0, 10);
    // Each person has one record. If it is from another day it counts as 0, so nothing has to be
    // reset.
    const countToday = () => {
      const known = counts.get(asker.id);
      return known?.day === day ? known.count : 0;
    };
    // With a limit of 3, counts of 0, 1 and 2 pass and 3 is refused.
    if (isNew && countToday() >= dailySpeechLimit) throw new Refusal(429, 'Limit erreicht');
    const sound = await speak(store, body);
    // Counted only after success, and read again because other requests may have finished during
    // the wait.
    if (isNew) counts.put({ id: asker.id, day, count: countToday() + 1 });
    return reply.type('audio/mpeg').send(sound);
  });

  core.post('/stt', async (request, reply) => {
    // Reads the upload to its end and drops it.
    await (await request.file())?.toBuffer();
    return reply.type('text/plain; charset=utf-8').send(nextHeard(store));
  });
}
