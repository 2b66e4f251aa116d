/*
 * Plays visits to a survey against a fake core service: answers are added, `sendAnswers` is
 * called, and the test then replies to each request by hand. Before a new answer is posted, the
 * service asks for the user's own stored answers, which lets it recognise later what has arrived.
 * The tests cover that order, changes made while a request is under way, lost connections and
 * reloads. `sessionStorage` and the window outlast a simulated reload, while the services are
 * built anew.
 */
import type { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import type { Survey } from '../../../model/surveys/survey';
import { Role } from '../../../model/users/role';
import { fakeServices } from '../../../testing/core-service';
import { ToastService } from '../../dialogs/toast/toast.service';
import { UserService } from '../../session/current-user/user.service';
import { SurveyAnswerService } from './survey-answer.service';
import { createNewQuestionAnswer, createNewQuestionAt } from './survey-drafts';
import { SurveyService } from './survey.service';

/** Questions with the ids 10, 20 …, one after the other, whose options have the ids 11, 12 … */
function surveyOf(...ids: number[]) {
  // Ids and places differ: option place 0 of question 10 has the id 11, place 2 the id 13. All
  // options of a question lead to the same next one.
  const optionsOf = (id: number, nextQuestion?: number) =>
    [1, 2, 3].map((place) => ({ ...createNewQuestionAnswer(place), id: id + place, nextQuestion }));
  // With 10, 20, 30, question 10 leads to 20 and 20 to 30. Past the end `ids[place + 1]` is
  // undefined, so the last question ends the survey.
  const questions = ids.map((id, place) => ({ ...createNewQuestionAt(0, 0), id, answerOptions: optionsOf(id, ids[place + 1]) }));
  return { id: 1, questions };
}
/**
 * Shared by all tests, so none may change it in place; a test that needs another form builds a
 * copy or a new survey.
 */
const survey = surveyOf(10, 20, 30);
/** As the service gives it: the first question was answered with one option. */
const stored = (id: number, option: number) => {
  const answerInformation = [{ questionIndex: 0, answerIndices: [option], texts: [] }];
  return { id, panelId: 5, name: 'Flur', answerInformation };
};

/**
 * Creates the service with a user who has these roles. `getSurvey` stands for the survey as it is
 * stored now; tests replace it to simulate changes by staff.
 */
function setup(...roles: Role[]) {
  const core = fakeServices([
    { provide: UserService, useValue: { getRoles: async () => roles } },
    { provide: SurveyService, useValue: { getSurvey: () => of(survey) } },
  ]);
  const service = TestBed.inject(SurveyAnswerService);
  const toasts: (string | undefined)[] = [];
  TestBed.inject(ToastService).toast$.subscribe((toast) => toasts.push(toast?.summary));
  return { core, service, toasts };
}
/**
 * Waits for one timer, by which time pending promises such as the role lookup have settled. Under
 * fake timers it would hang, so those tests advance the clock instead.
 */
const roles = () => new Promise((resolve) => setTimeout(resolve));
/** Before it is sent, the service tells what of one's own it has. */
function posted(core: HttpTestingController, own: object[] = []) {
  // The reply is keyed by survey id. It must be given first, because the POST waits for it. The
  // POST itself is returned unanswered, so each test decides how it ends.
  core.expectOne('http://core/survey-answers?onlyOwnAnswers=true&surveyId=1').flush({ 1: own });
  return core.expectOne('http://core/survey-answers');
}

function reload() {
  // Discards the old services, so the new ones know only what was kept outside them. The faked
  // navigation entry makes the page look reloaded.
  TestBed.resetTestingModule();
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([{ type: 'reload' } as unknown as PerformanceEntry]);
  return setup(Role.Viewer);
}

it('sends each survey once, with the words for chosen options only', async () => {
  const { core, service } = setup(Role.Viewer);
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [], [['Ein Versuch', 1]]);
  // Replaces the answer above, as both are for question 0. Option 0 isn't chosen, so its empty
  // text must not be sent.
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [1], [['', 0], ['Gut', 1]]); // prettier-ignore
  service.addOrUpdateAnswer(5, survey, 'Flur', 2, [0]);
  const sent = service.sendAnswers();
  await roles();
  const request = posted(core);
  expect(request.request.body).toEqual({
    panelId: 5,
    surveyId: 1,
    name: 'Flur',
    answers: { 0: [1], 2: [0] },
    textAnswers: { 0: [{ text: 'Gut', index: 1 }], 2: [] },
  });
  // Answers of the next visit are nobody else's.
  service.discard();
  // Given while the first POST is still open. Its reply must not touch this answer, which belongs
  // to the next visitor.
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [0]);
  request.flush(null);
  await sent;
  expect(service.getExistingAnswer(5, survey, 'Flur')?.request.answers).toEqual({ 0: [0] });
});

it('keeps what was sent for whoever looks back, and changes it instead of sending it again', async () => {
  const { core, service } = setup(Role.Viewer);
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [1]);
  const sent = service.sendAnswers();
  await roles();
  expect(service.getExistingAnswer(5, survey, 'Flur')).toMatchObject({ state: 'sent', request: { answers: { 0: [1] } } });
  posted(core).flush(null);
  await sent;
  // Nothing has changed since the first sending, so `verify` must find no further request.
  await service.sendAnswers();
  core.verify();
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [2]);
  void service.sendAnswers();
  await roles();
  // The service hasn't said what it has made of the answer.
  core.expectOne(({ method }) => method === 'GET').flush({ 1: [stored(8, 1), stored(6, 1)] });
  // Both stored answers match what was sent; the change has to go to 8, not to 6.
  expect(core.expectOne('http://core/survey-answers/8').request.body).toMatchObject({ answers: { 0: [2] } });
});

it('knows which surveys were answered to their end, whatever way leads there', async () => {
  const { core, service } = setup(Role.Viewer);
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [1]);
  for (const place of [0, 1, 2]) service.addOrUpdateAnswer(5, survey, 'Werkstatt', place, [1]);
  // The callback picks what is sent. "Flur" stops after question 0, whose option leads on to an
  // unanswered one, so it has no way to the end; "Werkstatt" has answers up to the last question.
  void service.sendAnswers(({ way }) => !!way);
  await roles();
  expect(posted(core).request.body).toMatchObject({ name: 'Werkstatt' });
});

it('sends what was answered on the way to the end, and keeps the rest for whoever chooses otherwise once more', async () => {
  const { core, service } = setup(Role.Viewer);
  const [first, why, last] = survey.questions;
  const [yes, ...others] = first.answerOptions;
  // Option 0 of the first question now jumps to question 30 and skips 20; the other options still
  // lead to 20.
  const branching = { ...survey, questions: [{ ...first, answerOptions: [{ ...yes, nextQuestion: 30 }, ...others] }, why, last] };
  service.addOrUpdateAnswer(5, branching, 'Flur', 0, [1]);
  service.addOrUpdateAnswer(5, branching, 'Flur', 1, [2], [['Zu laut', 2]]);
  service.addOrUpdateAnswer(5, branching, 'Flur', 2, [0]);
  // Going back and choosing option 0 takes question 1 off the way, although it has been answered.
  service.addOrUpdateAnswer(5, branching, 'Flur', 0, [0]);
  void service.sendAnswers();
  await roles();
  const { answers, textAnswers } = posted(core).request.body;
  // The way is now 0, then 2, so nothing of question 1 is sent. Its text stays in the service in
  // case the visitor switches back.
  expect([answers, textAnswers]).toEqual([{ 0: [0], 2: [0] }, { 0: [], 2: [] }]); // prettier-ignore
  expect(service.getExistingAnswer(5, branching, 'Flur')?.request.textAnswers[1]).toEqual([{ text: 'Zu laut', index: 2 }]);
});

it('lets answers follow their questions when staff have changed the survey meanwhile', async () => {
  // Question 30 moves from place 2 to 0, question 10 from 0 to 1, and 20 is gone. The `shift`
  // below also removes option 31, so 33 moves from place 2 to 1.
  const changed = surveyOf(30, 10);
  changed.questions[0].answerOptions.shift();
  const { core, service } = setup(Role.Viewer);
  TestBed.inject(SurveyService).getSurvey = () => of(changed as Survey);
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [2]);
  service.addOrUpdateAnswer(5, survey, 'Flur', 1, [0]);
  service.addOrUpdateAnswer(5, survey, 'Flur', 2, [0, 2], [['', 0], ['', 1], ['Blau', 2]]); // prettier-ignore
  void service.sendAnswers();
  await roles();
  // For question 30 the choice [0, 2] becomes [1], as 31 no longer exists and 33 has moved up. The
  // text "Blau" follows to index 1. Question 10 keeps option 2 at its new place.
  expect(posted(core).request.body).toMatchObject({
    answers: { 0: [1], 1: [2] },
    textAnswers: { 0: [{ text: 'Blau', index: 1 }], 1: [] },
  });
});

it('leaves answers in their places when saving the survey has given new ids to all that is in it', async () => {
  const { core, service } = setup(Role.Viewer);
  // None of these ids occurs in the old survey, so ids can't tell what moved and the places are
  // taken as they are.
  TestBed.inject(SurveyService).getSurvey = () => of(surveyOf(70, 80, 90) as Survey);
  service.addOrUpdateAnswer(5, survey, 'Flur', 1, [0, 2], [['', 0], ['', 1], ['Blau', 2]]); // prettier-ignore
  void service.sendAnswers();
  await roles();
  // The text of option 1 is missing because that option isn't chosen. The empty one of option 0
  // stays, because it is.
  expect(posted(core).request.body).toMatchObject({
    answers: { 1: [0, 2] },
    textAnswers: {
      1: [
        { text: '', index: 0 },
        { text: 'Blau', index: 2 },
      ],
    },
  });
});

it('changes a stored answer, and leaves alone what nobody changed', async () => {
  const { core, service } = setup(Role.Viewer);
  // Two stored answers are made from this, so the ids 3 and 4 are known and no list has to be
  // fetched before the PATCH.
  const former = { id: 3, role: '', answeredAt: new Date(), panelId: 5, answers: [{ questionIndex: 0, answerIndices: [0], texts: [] }] };
  service.addExistingAnswer(1, { ...former, name: 'Flur' });
  service.addExistingAnswer(1, { ...former, name: 'Werkstatt', id: 4 });
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [2]);
  const sent = service.sendAnswers();
  await roles();
  const request = core.expectOne({ method: 'PATCH', url: 'http://core/survey-answers/3' });
  expect(request.request.body).toEqual({ answers: { 0: [2] }, textAnswers: { 0: [] } });
  request.flush(null);
  await sent;
  // Fails if anything was sent for "Werkstatt", which was only added and never changed.
  core.verify();
});

it('sends nothing for staff who try a survey out', async () => {
  const { core, service } = setup(Role.Viewer, Role.Editor);
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [1]);
  await service.sendAnswers();
  // Even the question for stored answers must not go out, and the answer stays "created".
  core.verify();
  expect(service.getExistingAnswer(5, survey, 'Flur')?.state).toBe('created');
});

it('changes what is still on its way once it is there, also where the service does not tell its id', async () => {
  const { core, service } = setup(Role.Viewer);
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [1]);
  void service.sendAnswers();
  await roles();
  const former = stored(7, 1);
  const request = posted(core, [former]);
  // The POST is still open and the new id unknown, so this change has to wait.
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [2]);
  const sent = service.sendAnswers();
  // The visitor leaves, but his waiting change must still be sent.
  service.discard();
  await roles();
  core.verify();
  request.flush(null);
  await roles();
  core.expectOne(({ method }) => method === 'GET').flush({ 1: [former, stored(8, 1), stored(9, 0)] }); // the last one is of somebody who shares the login
  // 7 was there before the POST and 9 holds another option, which leaves 8 as the answer just
  // sent.
  const change = core.expectOne({ method: 'PATCH', url: 'http://core/survey-answers/8' });
  expect(change.request.body).toMatchObject({ answers: { 0: [2] } });
  change.flush(null);
  await sent;
  core.verify();
});

it('counts an answer once although the service could not say that it has it', async () => {
  const { core, service } = setup(Role.Viewer);
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [1]);
  const sent = service.sendAnswers();
  await roles();
  const former = stored(7, 1);
  // A `ProgressEvent` stands for a broken connection: the service may or may not have stored the
  // answer.
  posted(core, [former]).error(new ProgressEvent('offline'));
  window.dispatchEvent(new Event('online'));
  // 8 was not in the list before and holds what was sent, so the answer has arrived. `verify`
  // below proves that it isn't posted again.
  core.expectOne(({ method }) => method === 'GET').flush({ 1: [former, stored(8, 1)] });
  await sent;
  core.verify();
  expect(service.getExistingAnswer(5, survey, 'Flur')).toMatchObject({ id: 8 });
});

it('counts a changed answer once although nobody could say that the change has come', async () => {
  const { core, service } = setup(Role.Viewer);
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [1]);
  const sent = service.sendAnswers();
  await roles();
  posted(core).flush(null);
  await sent;
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [2]);
  void service.sendAnswers();
  await roles();
  core.expectOne(({ method }) => method === 'GET').flush({ 1: [stored(8, 1)] });
  core.expectOne({ method: 'PATCH', url: 'http://core/survey-answers/8' }).error(new ProgressEvent('offline'));
  window.dispatchEvent(new Event('online'));
  await roles();
  // Option 2 shows that the change did arrive. The service must still recognise 8 as its own
  // answer, though it no longer holds option 1, and address the PATCH to it.
  core.expectOne(({ method }) => method === 'GET').flush({ 1: [stored(8, 2)] });
  core.expectOne({ method: 'PATCH', url: 'http://core/survey-answers/8' });
});

it('keeps the last of two changes, also when the network has held back the first', async () => {
  const { core, service } = setup(Role.Viewer);
  const answers = [{ questionIndex: 0, answerIndices: [0], texts: [] }];
  service.addExistingAnswer(1, { id: 3, role: '', answeredAt: new Date(), panelId: 5, name: 'Flur', answers });
  const arrived: unknown[] = [];
  // Replies to the changes that are open at this moment and notes their options. It is called
  // repeatedly because a further PATCH may go out only once the one before has its reply.
  const answerAll = async () => {
    await roles();
    for (const change of core.match({ method: 'PATCH' })) {
      arrived.push(change.request.body.answers[0]);
      change.flush(null);
    }
  };
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [1]);
  void service.sendAnswers();
  await roles();
  core.expectOne({ method: 'PATCH' }).error(new ProgressEvent('offline'));
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [2]);
  void service.sendAnswers();
  await answerAll();
  window.dispatchEvent(new Event('online'));
  await answerAll();
  await answerAll();
  // Each change arrives once and in order, so the stored answer ends with option 2.
  expect(arrived).toEqual([[1], [2]]);
});

it('says so when the service refuses an answer', async () => {
  const { core, service, toasts } = setup(Role.Viewer);
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [1]);
  const sent = service.sendAnswers();
  await roles();
  posted(core).flush(null, { status: 400, statusText: 'Bad Request' });
  // The promise resolves although the answer was refused; the failure shows only as a toast.
  await sent;
  expect(toasts).toHaveLength(1);
});

it('sends what the network has kept back as soon as it is there, also after a reload, and lets nobody leave unasked', async () => {
  const { core, service } = setup(Role.Viewer);
  // `dispatchEvent` gives `false` when a listener has cancelled the event, which is how a page
  // asks before it is left.
  const isAsked = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [1]);
  void service.sendAnswers();
  await roles();
  posted(core).error(new ProgressEvent('offline'));
  expect(isAsked()).toBe(true);
  window.dispatchEvent(new Event('online'));
  // Fails a second time, so the answer is still unsent when the page reloads.
  posted(core).error(new ProgressEvent('offline'));

  // Set before the reload, so that the timers of the new service run on the fake clock.
  vi.useFakeTimers();
  const next = reload();
  await vi.advanceTimersByTimeAsync(5000);
  const request = posted(next.core);
  expect(request.request.body).toMatchObject({ panelId: 5, answers: { 0: [1] } });
  request.flush(null);
  await vi.advanceTimersByTimeAsync(0);
  // Once the answer is stored the kept copy has to go, or the next reload would find it again.
  expect(sessionStorage.getItem('unsentSurveyAnswers')).toBeNull();
});

it('keeps over a reload what each visitor has answered without a network, as he left it', async () => {
  const { service } = setup(Role.Viewer);
  // The first visitor chooses option 0 and then 1, the second option 2. `discard` separates them,
  // so the second answer must not replace the first.
  for (const answers of [[0, 1], [2]]) {
    for (const answer of answers) {
      service.addOrUpdateAnswer(5, survey, 'Flur', 0, [answer]);
      void service.sendAnswers();
    }
    service.discard();
  }
  await roles();
  const { core } = reload();
  // No POST had gone out before this reload, and the kept answers are sent without the five
  // seconds' wait of the tests with fake timers.
  await roles();
  for (const own of core.match(({ method }) => method === 'GET')) own.flush({});
  const sent = core.match(({ method }) => method === 'POST').map(({ request }) => request.body);
  // One POST for each visitor, in their order, with only the last choice of the first.
  expect(sent).toMatchObject([{ answers: { 0: [1] } }, { answers: { 0: [2] } }]);
});

it('counts an answer once that was arriving when somebody reloaded the application', async () => {
  const { core, service } = setup(Role.Viewer);
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [1]);
  void service.sendAnswers();
  await roles();
  const former = stored(7, 1);
  // Leaves the POST open, so the reload happens while nobody knows whether it has arrived.
  posted(core, [former]);
  vi.useFakeTimers();
  const next = reload();
  await vi.advanceTimersByTimeAsync(3000);
  next.core.verify(); // a slow service is still storing it
  await vi.advanceTimersByTimeAsync(2000);
  // Asks only after the wait. 8 is new since the first list, so the answer counts as arrived and
  // no second POST follows.
  next.core.expectOne(({ method }) => method === 'GET').flush({ 1: [former, stored(8, 1)] });
  next.core.verify();
});

it('changes what has only arrived after a reload', async () => {
  const { core, service } = setup(Role.Viewer);
  service.addOrUpdateAnswer(5, survey, 'Flur', 0, [1]);
  void service.sendAnswers();
  await roles();
  // The list can't be fetched, so the POST never leaves before the reload.
  core.expectOne(({ method }) => method === 'GET').error(new ProgressEvent('offline'));
  const next = reload();
  // Comes before the kept answer is sent; it must neither stop the sending nor make the service
  // forget what arrived.
  next.service.discard();
  await roles();
  posted(next.core).flush(null);
  await roles();
  next.service.addOrUpdateAnswer(5, survey, 'Flur', 0, [2]);
  void next.service.sendAnswers();
  await roles();
  next.core.expectOne(({ method }) => method === 'GET').flush({ 1: [stored(8, 1)] });
  // The new choice changes stored answer 8 instead of adding a second one.
  next.core.expectOne({ method: 'PATCH', url: 'http://core/survey-answers/8' });
});
