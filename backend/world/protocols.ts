/*
 * Seeds the store with example task runs and one certificate template. fillProtocols looks up the
 * tile of each run by name and hands its id to fillRun, which opens a log, stores the given
 * answers under that log's id and then closes it if the run has a length. The boards must be
 * stored beforehand, because both the tile and its pages are read from the store.
 */
import type { PanelLogRecord } from '../../app/model/mappers/records/panel-log.record';
import type { CertificationTemplateRecord } from '../../app/model/mappers/records/template.record';
import { Boards } from '../boards/boards';
import { createdBy } from '../boards/history';
import { newDocument } from '../learning/certificates';
import { addFile } from '../media/files';
import type { Asker } from '../people/access';
import type { Store } from '../store/store';
import { multipleChoiceRule } from '../tasks/multiple-choice';
import { OpenAnswers } from '../tasks/open-answers';
import { Protocols } from '../tasks/protocols';
import type { Answer } from '../tasks/task-rule';
import { personId } from './people';
import { maker, tileAt } from './tiles';

interface Run {
  participant: number;
  panel: string;
  daysAgo: number;
  minutes?: number;
  /** Places of the chosen answers, for each task of that kind. */
  chosen?: number[][];
  told?: string[];
}

/**
 * Each panel name must be that of a tile under "Lernen" and "Aufgaben", otherwise tileAt throws
 * and filling stops. The run without minutes and answers leaves a log that was merely started.
 */
const runs: Run[] = [
  { participant: 102, panel: 'Quiz', daysAgo: 12, minutes: 4, chosen: [[1]] },
  { participant: 101, panel: 'Quiz', daysAgo: 9, minutes: 7, chosen: [[0]] },
  { participant: 104, panel: 'Erzählen', daysAgo: 6, minutes: 9, told: ['Ich koche mit meiner Oma.', 'Oma und mein Bruder'] },
  { participant: 105, panel: 'Quiz', daysAgo: 3 },
  { participant: 102, panel: 'Großes Quiz', daysAgo: 1, minutes: 16, chosen: [[1]], told: ['Fußball', 'Jonas'] },
];

/** What participants have done in the last weeks, and the certificate that they get for it. */
export function fillProtocols(store: Store): void {
  const boards = new Boards(store);
  for (const run of runs) {
    fillRun(store, run, tileAt(boards, 'Lernen', 'Aufgaben', run.panel).id);
  }
  const { id: fileGuid } = addFile(store, 'documents', 'Teilnahme.docx', newDocument(certificate));
  store
    .records<CertificationTemplateRecord & { meta: ReturnType<typeof createdBy> }>('certification templates')
    .put({ id: certificateTemplateId, name: 'Teilnahme', fileGuid, meta: createdBy(maker) });
}

export const certificateTemplateId = 1;
/**
 * Declared below fillProtocols, which works because the function reads it when called, after the
 * module has loaded. The marks in double angle brackets go into the document as they stand here.
 */
const certificate = [
  'Bescheinigung',
  '<<fullName>> hat vom <<from>> bis zum <<to>> geübt:',
  '– <<protocol>>',
  'Wir gratulieren herzlich! <<currentDate>>',
];

/**
 * Start times are counted back from now, so the runs stay equally old whenever the store is
 * filled. Missing answers default to empty lists, which makes the loops below store nothing.
 */
function fillRun(store: Store, { participant, daysAgo, minutes, chosen = [], told = [] }: Run, panelId: number): void {
  const logs = store.records<PanelLogRecord>('panel logs');
  const protocols = new Protocols(store);
  const asker: Asker = { id: personId(participant), name: '', roles: [], groups: [] };
  const start = new Date(Date.now() - daysAgo * 24 * 60 * 60_000);
  const { id } = logs.put({ ...protocols.start(panelId, asker, start), id: logs.nextId() });

  // Looks at the first cell of each page alone; tasks in other cells get no answers. A panel
  // without stored pages yields an empty list.
  const contents = (new Boards(store).pages.get(panelId)?.pages ?? []).flatMap(
    ({ layoutContent }) => layoutContent.cells[0]?.content ?? [],
  );
  // Filtering comes before counting, so a place in `chosen` counts multiple-choice tasks and not
  // contents. With [[1]] the first such task gets answer 1, and a second one would stay
  // unanswered.
  contents
    .filter(({ multipleChoiceContent }) => multipleChoiceContent)
    .forEach((content, place) => {
      const answers = chosen[place];
      if (answers) protocols.keep(multipleChoiceRule, { contentId: content.id, panelLogId: id, answers } as Answer, asker);
    });
  const openAnswers = new OpenAnswers(store);
  for (const content of contents) {
    content.openEndedQuestionContent?.questions.forEach((question, place) => {
      // Here the place starts again at 0 for each content, unlike that of `chosen`, which runs on
      // through the whole panel.
      const text = told[place];
      if (text) openAnswers.add({ questionGuid: question.id, panelLogId: id, contentId: content.id, text }, asker);
    });
  }
  // Ends the log after its answers are in. A run of 4 minutes ends 240,000 ms after its start;
  // without minutes the log keeps the state that it was started with.
  if (minutes) logs.change(id, { status: 'ended', endedAt: new Date(start.getTime() + minutes * 60_000).toISOString() });
}
