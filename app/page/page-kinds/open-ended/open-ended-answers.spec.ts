/*
 * Checks that two visits to the same open-ended page each send their own text, although they share
 * one instance and one answer service. The first visit ends by leaving, the second by finishing,
 * and both requests are collected at the end.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { OpenEndedQuestionAnswerService } from '../../../core/resources/tasks/open-ended-question-answer.service';
import { fakeServices } from '../../../testing/core-service';
import { aPage } from '../../../testing/pages';
import { PageState } from '../../player/page-state';
import { ParticipantLog } from '../../player/participant-log';
import { OpenEndedAnswers } from './open-ended-answers';

it('sends what was written in each visit, also where the screen stays for the next one', async () => {
  const openEndedQuestion = { _openEndedQuestionTaskContentMarker: undefined, points: 1, questions: [{ id: 'a' }] };
  // The fake log offers only the id for texts, which is enough because something is written in
  // both visits.
  const core = fakeServices([
    OpenEndedAnswers,
    { provide: PageState, useValue: { pages: () => [aPage([{ openEndedQuestion }])] } },
    { provide: ParticipantLog, useValue: { panelLogIdForTexts: async () => 5, totalPoints: signal(1) } },
  ]);
  const answers = TestBed.inject(OpenEndedAnswers);
  for (const text of ['Ein Hund', 'Eine Katze']) {
    answers.open();
    TestBed.inject(OpenEndedQuestionAnswerService).setAnswer('a', text);
    // Leaving resets the answer service at once, while the request still waits for the log id. The
    // text survives because the visit keeps its own copy.
    if (text === 'Eine Katze') void answers.finish();
    else answers.leave(true);
  }
  // The log id comes from a promise, so the posts go out only after pending promises have run.
  await new Promise((resolve) => setTimeout(resolve));
  const sent = core.match(({ method }) => method === 'POST').flatMap(({ request }) => request.body as { text: string }[]);
  expect(sent.map(({ text }) => text)).toEqual(['Ein Hund', 'Eine Katze']);
});
