import type { CompositionContentRecord } from '../../app/model/mappers/records/composition-content.record';
import type { OpenEndedQuestionTextAnswerRecord, PanelLogRecord } from '../../app/model/mappers/records/panel-log.record';
import type { Asker } from '../people/access';
import { Refusal, found } from '../store/refusal';
import type { Store } from '../store/store';
import { Protocols } from './protocols';

export interface SentAnswer {
  questionGuid: string;
  panelLogId: number;
  contentId: number;
  text: string;
}

/** What participants wrote, and the points that teachers give for it. Without an answer there is nothing to evaluate. */
export class OpenAnswers {
  private readonly logs;
  private readonly contents;
  /** Tells whose protocol holds an answer. */
  private readonly places;
  private readonly protocols;

  constructor(store: Store) {
    this.logs = store.records<PanelLogRecord>('panel logs');
    this.contents = store.records<CompositionContentRecord>('contents');
    this.places = store.records<{ id: number; panelLogId: number }>('open answers');
    this.protocols = new Protocols(store);
  }

  /** An answer that is sent once more, since nobody knew whether it had arrived, counts once. */
  add({ questionGuid: questionId, panelLogId, contentId: contentReferenceId, text }: SentAnswer, asker: Asker): PanelLogRecord {
    const log = this.protocols.own(panelLogId, asker);
    if (log.openEndedQuestionTextAnswers.some((answer) => answer.questionId === questionId)) return log;
    const { id } = this.places.put({ id: this.places.nextId(), panelLogId });
    const answer = { id, questionId, contentReferenceId, panelLogId, text, points: text.trim() ? null : 0 };
    return this.keep(log, [...log.openEndedQuestionTextAnswers, answer]);
  }

  /** Refuses to replace what a colleague has given meanwhile. A grade that was sent in part can be sent once more. */
  evaluate(id: number, points: number): PanelLogRecord {
    const log = found(this.logs.get(found(this.places.get(id)).panelLogId));
    const answers = log.openEndedQuestionTextAnswers;
    const answer = found(answers.find((each) => each.id === id));
    const isGraded = answers.every(({ contentReferenceId, points }) => contentReferenceId !== answer.contentReferenceId || points != null);
    if (isGraded && answer.text.trim() && answer.points !== points)
      throw new Refusal(409, 'Jemand hat diese Aufgabe inzwischen ausgewertet. Öffnen Sie die Ergebnisse bitte neu.');
    return this.keep(
      log,
      answers.map((answer) => (answer.id === id ? { ...answer, points } : answer)),
    );
  }

  of(asker: Asker): OpenEndedQuestionTextAnswerRecord[] {
    return this.logs.where('participantId', asker.id).flatMap((log) => log.openEndedQuestionTextAnswers);
  }

  /** A task's points can be reached once all its answers have been evaluated. */
  private keep(log: PanelLogRecord, answers: OpenEndedQuestionTextAnswerRecord[]): PanelLogRecord {
    const totalPoints = log.totalPoints - this.evaluatedPoints(log.openEndedQuestionTextAnswers) + this.evaluatedPoints(answers);
    return this.protocols.count({ ...log, totalPoints, openEndedQuestionTextAnswers: answers });
  }

  private evaluatedPoints(answers: OpenEndedQuestionTextAnswerRecord[]): number {
    const isEvaluated = ({ id }: { id: string }) => answers.some(({ questionId, points }) => questionId === id && points != null);
    return [...new Set(answers.map(({ contentReferenceId }) => contentReferenceId))]
      .flatMap((id) => this.contents.get(id)?.openEndedQuestionContent ?? [])
      .filter(({ questions }) => questions.every(isEvaluated))
      .reduce((sum, { points }) => sum + points, 0);
  }
}
