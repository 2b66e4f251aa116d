import type { FastifyInstance } from 'fastify';
import { Refusal } from '../store/refusal';

interface LabelAnswers {
  answers?: { labelId: unknown }[];
  guesses?: LabelAnswers[];
}

/**
 * Has a service answer as the strictest of the real ones would: moments without their zone, ids of labels as text, which
 * have to come back so. The application and this back end come from the same hands, so what both take for granted would
 * show nowhere else.
 */
export function answerStrictly(service: FastifyInstance): void {
  service.addHook('onSend', async (_request, reply, payload) => {
    const isJson = typeof payload === 'string' && String(reply.getHeader('content-type')).includes('json');
    return isJson ? JSON.stringify(JSON.parse(payload, strictly)) : payload;
  });
  service.addHook('preValidation', async ({ routeOptions, body }) => {
    if (!/\/labeling-task\/guesses/.test(routeOptions.url ?? '')) return;
    const { guesses = [body as LabelAnswers] } = body as LabelAnswers;
    for (const answer of guesses.flatMap(({ answers = [] }) => answers)) {
      if (typeof answer.labelId !== 'string') throw new Refusal(400, 'Die Id eines Feldes kam nicht so zurück, wie sie war.');
      answer.labelId = Number(answer.labelId);
    }
  });
}

function strictly(key: string, value: unknown): unknown {
  if (typeof value === 'string') return value.replace(/^(\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?)Z$/, '$1');
  if (key === 'labels' && Array.isArray(value)) return value.map((label: { id: number }) => ({ ...label, id: String(label.id) }));
  return value;
}
