/*
 * Gives each kind of answer a short tune among the system variables, under ids such as
 * "testaudio/Correct".
 */
import type { AudioContentRecord } from '../../app/model/mappers/records/media.record';
import type { Store } from '../store/store';
import { tune } from './pictures';

const sounds = {
  Correct: ['Richtig', 'c5-0.3 e5-0.3 g5'],
  Partial: ['Teilweise richtig', 'e5-0.4 e5'],
  Wrong: ['Falsch', 'e4-0.4 c4'],
} as const;

/** Tell everybody whether an answer was right. Those that somebody has chosen stay. */
export function fillAnswerSounds(store: Store): void {
  const variables = store.records<{ id: string; value: AudioContentRecord }>('system variables');
  for (const [kind, [name, notes]] of Object.entries(sounds)) {
    const id = `testaudio/${kind}`;
    // Looked up before the tune is made, so a second run adds nothing and overwrites nothing.
    if (!variables.get(id)) variables.put({ id, value: { file: tune(store, name, notes), volume: 1, startsAt: 0 } });
  }
}
