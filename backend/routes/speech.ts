import { existsSync } from 'node:fs';
import type { FastifyInstance } from 'fastify';
import { nextHeard } from './local';
import { Refusal } from '../store/refusal';
import { fields } from '../store/schema';
import type { Services } from '../server';
import { keptSpeech, speak, type SpeechRequest } from '../media/speech';

const speech = { schema: { body: fields({ text: 'string', voice: 'string', speed: 'number' }) } };

/** Turns texts into speech. Speech can't be recognised here: `stt` answers what `/local/heard` was told before. */
export function speechRoutes(core: FastifyInstance, { store, dailySpeechLimit }: Services): void {
  const counts = store.records<{ id: string; day: string; count: number }>('speech counts');

  core.post<{ Body: SpeechRequest }>('/tts', speech, async ({ body }, reply) => reply.type('audio/mpeg').send(await speak(store, body)));

  core.post<{ Body: SpeechRequest }>('/tts/limit', speech, async ({ body, asker }, reply) => {
    if (!existsSync(keptSpeech(store, body))) {
      const day = new Date().toISOString().slice(0, 10);
      const known = counts.get(asker.id);
      const count = known?.day === day ? known.count : 0;
      if (count >= dailySpeechLimit) throw new Refusal(429, 'Limit erreicht');
      counts.put({ id: asker.id, day, count: count + 1 });
    }
    return reply.type('audio/mpeg').send(await speak(store, body));
  });

  core.post('/stt', async (request, reply) => {
    await (await request.file())?.toBuffer();
    return reply.type('text/plain; charset=utf-8').send(nextHeard(store));
  });
}
