import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, defer, firstValueFrom, forkJoin, map, of, retry, switchMap, throwError, timer } from 'rxjs';
import type { SurveyAnswerRecord } from '../../../model/mappers/records/survey.record';
import type { Survey, SurveyAnswer, SurveyQuestion } from '../../../model/surveys/survey';
import { Role } from '../../../model/users/role';
import { tellParticipant } from '../../dialogs/toast/request-failure';
import { ToastService } from '../../dialogs/toast/toast.service';
import { ReloadMemory } from '../../platform/browser/reload-memory';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { givenParams } from '../../platform/http/given-params';
import { loggedWithRequest } from '../../platform/http/logged-with-request';
import { DesktopShellService } from '../../platform/terminal/desktop-shell.service';
import { UserService } from '../../session/current-user/user.service';
import { ModelMapperService } from '../mappers/model-mapper.service';
import { UnsentAnswers } from '../unsent-answers';
import { type AskedQuestion, asAsked, inPresentPlaces } from './answer-places';
import { questionOrder } from './survey-path';
import { SurveyService } from './survey.service';

type AnsweredSurvey = Pick<Survey, 'id' | 'questions'>;
type TextAnswer = { text: string; index: number };

export interface SurveyAnswerRequest {
  panelId: number;
  surveyId: number;
  /** Of the link through which the survey was opened. */
  name: string;
  /** Places of the chosen options, by the place of their question. */
  answers: Record<number, number[]>;
  textAnswers: Record<number, TextAnswer[]>;
}

export interface SurveyAnswerEntry {
  request: SurveyAnswerRequest;
  /** Whether it was made here, or stored before and then changed, or only stored; "sent": nobody knows its id yet. */
  state: 'created' | 'edited' | 'unchanged' | 'sent';
  /** Of the stored answer. */
  id?: number;
  /** Each question on the way has its answer. */
  isComplete?: boolean;
  /** Of an answer that was made here: the survey as it was answered. */
  asked?: readonly AskedQuestion[];
}

/** The service takes no longer ones. */
const NAME_LENGTH = 50;
/** They try surveys out. */
const STAFF = [Role.Coordinator, Role.Teacher, Role.Editor];
/** A service that stumbles gets this many further tries, two seconds apart. */
const RETRIES = 2;

/** Keeps what participants answer on the pages of a panel, and sends it after the last one. */
@Injectable({ providedIn: 'root' })
export class SurveyAnswerService {
  private readonly coreHttpService = inject(CoreHttpService);
  private readonly modelService = inject(ModelMapperService);
  private readonly surveyService = inject(SurveyService);
  private readonly userService = inject(UserService);
  private readonly toastService = inject(ToastService);
  private readonly unsentAnswers = inject(UnsentAnswers);
  private readonly isDesktopShell = inject(DesktopShellService).isDesktopShell;
  private readonly memory = new ReloadMemory<SurveyAnswerEntry[]>('surveyAnswers');
  private readonly memoryOfSending = new ReloadMemory<readonly SurveyAnswerEntry[]>('unsentSurveyAnswers', true);

  private answers: SurveyAnswerEntry[] = [];
  private onTheirWay: readonly SurveyAnswerEntry[] = [];
  private sending: Promise<void> = Promise.resolve();

  constructor() {
    // Somebody has reloaded the application before they had arrived.
    const unsent = this.memoryOfSending.take();
    if (unsent) void this.sendAll(unsent);
  }

  /** In the places that the survey has now. */
  getExistingAnswer(panelId: number, survey: AnsweredSurvey, name: string): SurveyAnswerEntry | undefined {
    const entry = this.answers.find(
      ({ request }) => request.panelId === panelId && request.surveyId === survey.id && request.name === nameOf(name),
    );
    if (entry?.asked) {
      entry.request = inPresentPlaces(entry.request, entry.asked, survey);
      entry.asked = asAsked(survey.questions);
    }
    return entry;
  }

  addExistingAnswer(surveyId: number, { id, panelId, name, answers }: SurveyAnswer): void {
    const request: SurveyAnswerRequest = { surveyId, panelId, name: nameOf(name), answers: {}, textAnswers: {} };
    for (const { questionIndex, answerIndices, texts } of answers) {
      request.answers[questionIndex] = [...answerIndices];
      request.textAnswers[questionIndex] = texts.map(({ text, index }) => ({ text, index }));
    }
    this.keep([...this.answers, { request, state: 'unchanged', id }]);
  }

  /** @param texts those of all the question's options, also of options that aren't chosen */
  addOrUpdateAnswer(
    panelId: number,
    survey: AnsweredSurvey,
    name: string,
    question: number,
    chosen: readonly number[] = [],
    texts: readonly (readonly [text: string, index: number])[] = [],
  ): void {
    const known = this.getExistingAnswer(panelId, survey, name);
    const entry: SurveyAnswerEntry = known ?? {
      request: { panelId, surveyId: survey.id, name: nameOf(name), answers: {}, textAnswers: {} },
      state: 'created',
      asked: asAsked(survey.questions),
    };
    entry.request.answers[question] = [...chosen];
    entry.request.textAnswers[question] = texts.flatMap(([text, index]) => (chosen.includes(index) ? { text, index } : []));
    entry.isComplete = isAnsweredToItsEnd(survey.questions, entry.request);
    if (entry.state === 'unchanged') entry.state = 'edited';
    this.keep(known ? this.answers : [...this.answers, entry]);
  }

  /** Pages are opened or left. The pages on which somebody has reloaded the application go on with their answers. */
  discard(): void {
    this.keep(this.memory.take() ?? []);
  }

  /**
   * Resolves when everything has been sent, which may take as long as the network is away. The answers stay until the panel is
   * left: whoever looks back finds them, and they aren't sent again.
   *
   * @param isBrokenOff leaves out surveys that weren't answered to their end
   */
  sendAnswers(isBrokenOff = false): Promise<void> {
    return this.sendAll(this.answers.filter(({ isComplete }) => isComplete || !isBrokenOff));
  }

  /** By survey id; without one those to all surveys. */
  fetchAnswers(surveyId?: number, onlyOwnAnswers = false): Observable<Map<number, SurveyAnswer[]>> {
    const params = givenParams({ onlyOwnAnswers: String(onlyOwnAnswers), surveyId });
    // Who opens the survey again right away finds what he has just answered.
    return defer(() => Promise.race([this.sending, firstValueFrom(timer(3000))])).pipe(
      switchMap(() => this.coreHttpService.get<Record<string, SurveyAnswerRecord[]>>('survey-answers', params)),
      map(
        (answers) =>
          new Map(
            Object.entries(answers).map(([id, records]) => [
              Number(id),
              records.map((record) => this.modelService.fromSurveyAnswerResponse(record)),
            ]),
          ),
      ),
    );
  }

  deleteAnswers(surveyId: number): Observable<void> {
    return this.coreHttpService.delete(`survey-answers/survey/${surveyId}`);
  }

  private keep(answers: SurveyAnswerEntry[]): void {
    this.answers = answers;
    this.memory.keep(answers.length > 0 ? answers : undefined);
  }

  private sendAll(entries: readonly SurveyAnswerEntry[]): Promise<void> {
    const copies = entries.filter(({ state }) => state === 'created' || state === 'edited').map((entry) => structuredClone(entry));
    this.keepOnTheirWay([...this.onTheirWay, ...copies]);
    const sent = this.send(entries).finally(() => this.keepOnTheirWay(this.onTheirWay.filter((entry) => !copies.includes(entry))));
    this.sending = Promise.all([this.sending, sent]).then(() => undefined);
    return sent;
  }

  private keepOnTheirWay(entries: readonly SurveyAnswerEntry[]): void {
    this.onTheirWay = entries;
    this.memoryOfSending.keep(entries.length > 0 ? entries : undefined);
  }

  private async send(entries: readonly SurveyAnswerEntry[]): Promise<void> {
    const sendings = entries.flatMap((entry) => {
      const request$ = this.requestFor(structuredClone(entry)); // it may be changed while it is on its way
      return request$ ? { entry, request$, before: entry.state } : [];
    });
    for (const { entry } of sendings) entry.state = entry.id === undefined ? 'sent' : 'unchanged';
    this.keep(this.answers);
    const roles = await this.userService.getRoles();
    if (STAFF.some((role) => roles.includes(role))) return;
    const results = await Promise.allSettled(
      sendings.map(async ({ entry, request$, before }) => {
        try {
          this.noteStored(entry, await firstValueFrom(request$, { defaultValue: undefined }));
        } catch (error) {
          entry.state = before; // the next try sends it
          throw error;
        }
      }),
    );
    const failure = results.find((result) => result.status === 'rejected');
    if (failure)
      tellParticipant(this.toastService, 'Deine Antworten sind nicht angekommen. Bitte mach die Umfrage noch einmal.', failure.reason);
  }

  private requestFor({ request, state, id, asked = [] }: SurveyAnswerEntry): Observable<Partial<SurveyAnswerRecord> | null> | undefined {
    if (state === 'created') {
      const { surveyId, panelId, name } = request;
      const own$ = this.ownAnswers(surveyId);
      let before: ReadonlySet<number> | undefined;
      return forkJoin([this.surveyService.getSurvey(surveyId), own$]).pipe(
        switchMap(([survey, own]) => {
          // An earlier try may have been stored although its answer got lost: it would count twice.
          const stored = before && own.find((answer) => !before!.has(answer.id) && answer.panelId === panelId && answer.name === name);
          before ??= new Set(own.map(({ id: known }) => known));
          if (stored) return of(stored);
          return this.coreHttpService.postData<Partial<SurveyAnswerRecord> | null>(
            'survey-answers',
            inPresentPlaces(request, asked, survey),
          );
        }),
        this.patiently(),
      );
    }
    if (state !== 'edited') return undefined;
    const { answers, textAnswers } = request;
    return this.coreHttpService.patchData(`survey-answers/${id}`, { answers, textAnswers }).pipe(
      map(() => null),
      this.patiently(),
    );
  }

  /** At a terminal everybody is the same viewer: what is new there may be the next visitor's. */
  private ownAnswers(surveyId: number): Observable<SurveyAnswerRecord[]> {
    if (this.isDesktopShell) return of([]);
    return this.coreHttpService
      .get<Record<string, SurveyAnswerRecord[]>>('survey-answers', givenParams({ onlyOwnAnswers: 'true', surveyId }))
      .pipe(map((own) => own[surveyId] ?? []));
  }

  private patiently<T>() {
    return (request$: Observable<T>) =>
      request$.pipe(
        this.unsentAnswers.untilSent(),
        retry({
          count: RETRIES,
          delay: (error: unknown) => (error instanceof HttpErrorResponse && error.status >= 500 ? timer(2000) : throwError(() => error)),
        }),
      );
  }

  /** From now on the answer can be changed. Until its id is known it is only shown. */
  private noteStored(entry: SurveyAnswerEntry, stored: Partial<SurveyAnswerRecord> | null | undefined): void {
    if (entry.state !== 'sent') return;
    if (stored?.id === undefined) return this.findStored(entry);
    Object.assign(entry, { id: stored.id, state: 'unchanged' });
    if (this.answers.includes(entry)) this.keep(this.answers);
  }

  /** For services that don't say what they have made of an answer. Nobody waits for it. */
  private findStored(entry: SurveyAnswerEntry): void {
    const { surveyId, panelId, name } = entry.request;
    this.ownAnswers(surveyId).subscribe({
      next: (own) => {
        const ids = own.flatMap((answer) => (answer.panelId === panelId && answer.name === name ? answer.id : []));
        if (ids.length) this.noteStored(entry, { id: Math.max(...ids) });
      },
      error: loggedWithRequest,
    });
  }
}

function isAnsweredToItsEnd(questions: readonly SurveyQuestion[], { answers }: SurveyAnswerRequest): boolean {
  const selected = new Map(Object.entries(answers).map(([question, chosen]) => [Number(question), chosen]));
  return questionOrder(questions, selected).every((place) => !questions[place]?.answerOptions.length || selected.get(place)?.length);
}

function nameOf(link: string): string {
  return link.slice(0, NAME_LENGTH);
}
