import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { Refusal } from '../store/refusal';
import type { Store } from '../store/store';
import { upgrades } from '../store/upgrades';
import { fillAnswerSounds } from './answer-sounds';
import { fillAwkwardCases } from './awkward-cases';
import { fillBoards } from './boards';
import { fillCalendars } from './calendars';
import { fillExercises } from './exercises';
import { fillHabits } from './habits';
import { fillLearningPaths } from './learning-paths';
import { fillLeftovers } from './leftovers';
import { fillLists } from './lists';
import { fillMarketplace } from './marketplace';
import { fillMediaPool } from './media-pool';
import { fillOtherTerminals } from './other-terminals';
import { fillOwnBoards } from './own-boards';
import { fillPeople } from './people';
import { fillProtocols } from './protocols';
import { fillRules } from './rules';
import { fillSurveys } from './surveys';
import { fillTerminal } from './terminal';
import { fillTerminalLogs } from './terminal-logs';

type Fill = (store: Store, terminalPin: string) => void;

/**
 * The subjects of the example world, in the order in which they build on each other. New ones go to the end: data folders
 * from before get them when they are next opened. What changes within a subject shows in new folders only.
 */
const subjects: Record<string, Fill> = {
  people: fillPeople,
  boards: fillBoards,
  calendars: fillCalendars,
  lists: fillLists,
  surveys: fillSurveys,
  exercises: fillExercises,
  rules: fillRules,
  habits: fillHabits,
  'own boards': fillOwnBoards,
  'learning paths': fillLearningPaths,
  protocols: fillProtocols,
  'awkward cases': fillAwkwardCases,
  'media pool': fillMediaPool,
  terminal: fillTerminal,
  leftovers: fillLeftovers,
  'other terminals': fillOtherTerminals,
  'terminal logs': fillTerminalLogs,
  marketplace: fillMarketplace,
  'answer sounds': fillAnswerSounds,
};

interface WorldFacts {
  id: 'world';
  filledAt: string;
  /** The rest is absent in folders from before they knew their age; those have the first 14 subjects. */
  subjects?: string[];
  /** How many upgrades the records have taken. */
  version?: number;
  /** Tells whether the examples have changed since. */
  examples?: string;
}

/** Fills an empty store with the example world. One that was filled before stays as people left it, and is brought up to date. */
export function fillWorld(store: Store, terminalPin: string, fills = subjects, changes = upgrades): void {
  const records = store.records<WorldFacts>('facts');
  const known = records.get('world');
  const version = known ? (known.version ?? 0) : changes.length;
  if (version > changes.length)
    throw new Refusal(409, 'Dieser Datenordner gehört zu einer neueren Fassung. Ein anderer lässt sich mit DATA_FOLDER wählen.');

  const facts = (done: string[]): WorldFacts => ({
    id: 'world',
    filledAt: known?.filledAt ?? new Date().toISOString(),
    subjects: done,
    version: changes.length,
    examples: known ? known.examples : fingerprint(),
  });
  if (!known) {
    store.transaction(() => {
      for (const fill of Object.values(fills)) fill(store, terminalPin);
      records.put(facts(Object.keys(fills)));
    });
    return;
  }

  const done = known.subjects ?? Object.keys(fills).slice(0, 14);
  store.transaction(() => {
    for (const upgrade of changes.slice(version)) upgrade(store);
    records.put(facts(done));
  });
  for (const [name, fill] of Object.entries(fills).filter(([subject]) => !done.includes(subject))) {
    try {
      store.transaction(() => fill(store, terminalPin));
    } catch (error) {
      // People may have removed what the examples stand on.
      console.warn(`Die neuen Beispiele "${name}" passen nicht zu diesen Daten und fehlen darin:`, error);
    }
    done.push(name);
    records.put(facts(done));
  }
  if (known.examples !== fingerprint())
    console.info(
      `Die Beispiele haben sich geändert, seit diese Daten entstanden. Hier bleibt alles, wie es ist.\n` +
        `Die neuen gibt es, sobald der Ordner "${dirname(store.filesFolder)}" umbenannt oder gelöscht ist.`,
    );
}

function fingerprint(): string {
  const folder = fileURLToPath(new URL('.', import.meta.url));
  const hash = createHash('sha1');
  for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' }).sort())
    if (/(?<!\.spec)\.ts$/.test(name)) hash.update(readFileSync(folder + name));
  return hash.digest('hex');
}
