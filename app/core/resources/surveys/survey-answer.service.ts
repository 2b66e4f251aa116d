import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, defer, firstValueFrom, forkJoin, from, map, of, retry, switchMap, throwError, timer } from 'rxjs';
import type { SurveyAnswerRecord } from '../../../model/mappers/records/survey.record';
import type { Survey, SurveyAnswer, SurveyQuestion } from '../../../model/surveys/survey';
import { Role } from '../../../model/users/role';
import { tellParticipant } from '../../dialogs/toast/request-failure';
import { ToastService } from '../../dialogs/toast/toast.service';
import { ReloadMemory } from '../../platform/browser/reload-memory';
import { deepEqual } from '../../platform/deep-equal';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { givenParams } from '../../platform/http/given-params';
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
  /** The questions that somebody has met, once he has answered them all. */
  way?: readonly number[];
  /** Of an answer that was made here: the survey as it was answered. */
  asked?: readonly AskedQuestion[];
  /** Ids of one's own answers that were there before this one was sent. */
  earlier?: readonly number[];
  /** All that was sent of it. Each may have arrived though nobody has said so. */
  attempts?: readonly SurveyAnswerRequest[];
}

/** The service takes no longer ones. */
const NAME_LENGTH = 50;
/** They try surveys out. */
const STAFF = [Role.Coordinator, Role.Teacher, Role.Editor];
/** A service that stumbles gets this many further tries, two seconds apart. */
const RETRIES = 2;
/** Milliseconds in which a slow service has stored what it was sent. */
const STORING_TIME = 5000;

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
  /** As they were sent last, and are sent again after a reload. */
  private readonly onTheirWay = new Map<SurveyAnswerEntry, SurveyAnswerEntry>();
  private sending: Promise<void> = Promise.resolve();
  private storing: Promise<void> = Promise.resolve();

  constructor() {
    // Somebody has reloaded the application before they had arrived.
    const unsent = this.memoryOfSending.take();
    if (!unsent) return;
    // The service may just be storing them: only then it can tell.
    if (unsent.some(({ earlier }) => earlier)) this.sending = this.storing = firstValueFrom(timer(STORING_TIME)).then(() => undefined);
    void this.sendAll(unsent);
  }

  get hasAnswers(): boolean {
    return this.answers.length > 0;
  }

  /** At a terminal nobody finds an answer again whose id the service hasn't told: everybody's are its own. */
  canChange({ state }: SurveyAnswerEntry): boolean {
    return !this.isDesktopShell || state !== 'sent';
  }

  /** In the places that the survey has now. */
  getExistingAnswer(panelId: number, survey: AnsweredSurvey, name: string): SurveyAnswerEntry | undefined {
    const entry = this.answers.find(
      ({ request }) => request.panelId === panelId && request.surveyId === survey.id && request.name === nameOf(name),
    );
    if (entry?.asked) {
      entry.request = inPresentPlaces(entry.request, entry.asked, survey);
      entry.asked = asAsked(survey.questions);
      entry.way &&= answeredWay(survey.questions, entry.request) ?? Object.keys(entry.request.answers).map(Number);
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
    entry.way = answeredWay(survey.questions, entry.request);
    if (entry.state !== 'created') entry.state = 'edited';
    this.keep(known ? this.answers : [...this.answers, entry]);
  }

  /** Pages are opened or left. The pages on which somebody has reloaded the application go on with their answers. */
  discard(): void {
    this.keep(this.memory.take() ?? []);
  }

  /**
   * Resolves when everything has been sent, which may take as long as the network is away. The answers stay until the panel is
   * left: whoever looks back finds them and may change them, and they aren't sent again.
   */
  sendAnswers(isMeant: (entry: SurveyAnswerEntry) => boolean = () => true): Promise<void> {
    return this.sendAll(this.answers.filter(isMeant));
  }

  /** By survey id; without one those to all surveys. */
  fetchAnswers(surveyId?: number, onlyOwnAnswers = false): Observable<Map<number, SurveyAnswer[]>> {
    const params = givenParams({ onlyOwnAnswers: String(onlyOwnAnswers), surveyId });
    // Who opens the survey again right away finds what he has just answered.
    return defer(() => Promise.race([this.sending, this.storing.then(() => firstValueFrom(timer(3000)))])).pipe(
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
    const open = entries.filter(({ state }) => state === 'created' || state === 'edited');
    const copies = open.map((entry) => [entry, structuredClone(entry)] as const);
    for (const [entry, copy] of copies) this.onTheirWay.set(entry, copy);
    this.keepOnTheirWay();
    const sent = this.send(open).finally(() => {
      for (const [entry, copy] of copies) if (this.onTheirWay.get(entry) === copy) this.onTheirWay.delete(entry);
      this.keepOnTheirWay();
    });
    this.sending = Promise.all([this.sending, sent]).then(() => undefined);
    return sent;
  }

  private keepOnTheirWay(): void {
    const copies = [...this.onTheirWay].map(([{ earlier, attempts }, copy]): SurveyAnswerEntry => {
      const isNew = copy.id === undefined && !earlier; // no service has heard of it, however often it was changed
      return { ...copy, earlier, attempts, state: isNew ? 'created' : copy.state };
    });
    this.memoryOfSending.keep(copies.length > 0 ? copies : undefined);
  }

  private async send(entries: readonly SurveyAnswerEntry[]): Promise<void> {
    const sendings = entries.flatMap((entry) => {
      const request$ = this.requestFor(entry);
      return request$ ? { entry, request$, before: entry.state } : [];
    });
    for (const { entry } of sendings) entry.state = entry.id === undefined ? 'sent' : 'unchanged';
    this.keep(this.answers);
    const roles = await this.userService.getRoles();
    if (STAFF.some((role) => roles.includes(role))) {
      for (const { entry, before } of sendings) entry.state = before;
      return;
    }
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

  private requestFor(entry: SurveyAnswerEntry): Observable<Partial<SurveyAnswerRecord> | null> | undefined {
    const { state, id, asked = [], ...kept } = structuredClone(entry); // it may be changed while it is on its way
    const request = onItsWay(kept);
    if (state !== 'created' && state !== 'edited') return undefined;
    const attempts = (entry.attempts = [...(entry.attempts ?? []), request]);
    const change = (known: number, { answers, textAnswers }: SurveyAnswerRequest) =>
      this.coreHttpService.patchData(`survey-answers/${known}`, { answers, textAnswers }).pipe(map(() => ({ id: known })));
    const isChange = state === 'edited';
    // What the network has held back would arrive after it, and count.
    const before$ = isChange || entry.earlier ? from(this.sending) : of(undefined);
    if (id !== undefined)
      return before$.pipe(
        switchMap(() => change(id, request)),
        this.patiently(),
      );

    const { surveyId } = request;
    // At a terminal everybody is the same viewer: what is new there may be the next visitor's.
    const own$ = this.isDesktopShell
      ? of<SurveyAnswerRecord[]>([])
      : this.coreHttpService
          .get<Record<string, SurveyAnswerRecord[]>>('survey-answers', givenParams({ onlyOwnAnswers: 'true', surveyId }))
          .pipe(map((own) => own[surveyId] ?? []));
    return before$.pipe(
      switchMap(() => forkJoin([this.surveyService.getSurvey(surveyId), own$])),
      switchMap(([survey, own]) => {
        // It may have been stored although nobody has told its id, or the answer got lost: it would count twice.
        const mayBeStored = isChange || !!entry.earlier;
        const isNew = (answer: SurveyAnswerRecord) => isSameLink({ ...answer, surveyId }, request) && !entry.earlier?.includes(answer.id);
        // Others may share his login, and have answered since.
        const sent = attempts.flatMap((attempt) => [attempt, inPresentPlaces(attempt, asked, survey)]);
        const ids = own.filter((answer) => isNew(answer) && sent.some((each) => isStoredAs(answer, each))).map((answer) => answer.id);
        entry.earlier ??= own.map((answer) => answer.id);
        // It may arrive although somebody reloads the application.
        this.keep(this.answers);
        this.keepOnTheirWay();
        const known = entry.id ?? (mayBeStored && ids.length > 0 ? Math.max(...ids) : undefined);
        const present = inPresentPlaces(request, asked, survey);
        if (known !== undefined) return isChange ? change(known, present) : of({ id: known });
        if (isChange && this.isDesktopShell) return of(null);
        return this.coreHttpService.postData<Partial<SurveyAnswerRecord> | null>('survey-answers', present);
      }),
      this.patiently(),
    );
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

  private noteStored(entry: SurveyAnswerEntry, stored: Partial<SurveyAnswerRecord> | null | undefined): void {
    if (stored?.id === undefined) return;
    entry.id = stored.id;
    if (entry.state === 'sent') entry.state = 'unchanged';
    if (this.answers.includes(entry)) this.keep(this.answers);
  }
}

/** Nothing as long as an answer is missing. */
function answeredWay(questions: readonly SurveyQuestion[], { answers }: SurveyAnswerRequest): readonly number[] | undefined {
  const selected = new Map(Object.entries(answers).map(([question, chosen]) => [Number(question), chosen]));
  const way = questionOrder(questions, selected);
  return way.every((place) => !questions[place]?.answerOptions.length || selected.get(place)?.length) ? way : undefined;
}

/** Whoever has gone back and chosen otherwise finds his former answers there, but nobody else reads them. */
function onItsWay({ request, way }: Pick<SurveyAnswerEntry, 'request' | 'way'>): SurveyAnswerRequest {
  const met = <Value>(byQuestion: Record<number, Value>): Record<number, Value> =>
    Object.fromEntries(Object.entries(byQuestion).filter(([question]) => !way || way.includes(Number(question))));
  return { ...request, answers: met(request.answers), textAnswers: met(request.textAnswers) };
}

function isSameLink(one: Pick<SurveyAnswerRequest, 'panelId' | 'surveyId' | 'name'>, other: SurveyAnswerRequest): boolean {
  return one.panelId === other.panelId && one.surveyId === other.surveyId && one.name === other.name;
}

function isStoredAs({ answerInformation }: SurveyAnswerRecord, { answers, textAnswers }: SurveyAnswerRequest): boolean {
  const chosen = (question: number | string, options: readonly number[]) => options.map((option) => `${question}: ${option}`);
  const written = (question: number | string, texts: readonly TextAnswer[]) =>
    texts.flatMap(({ text, index }) => (text.trim() ? `${question}: ${index} ${text.trim()}` : []));
  const stored = answerInformation.flatMap((each) => [
    ...chosen(each.questionIndex, each.answerIndices),
    ...written(each.questionIndex, each.texts),
  ]);
  const sent = [
    ...Object.entries(answers).flatMap(([question, options]) => chosen(question, options)),
    ...Object.entries(textAnswers).flatMap(([question, texts]) => written(question, texts)),
  ];
  return deepEqual(stored.sort(), sent.sort());
}

function nameOf(link: string): string {
  return link.slice(0, NAME_LENGTH);
}
