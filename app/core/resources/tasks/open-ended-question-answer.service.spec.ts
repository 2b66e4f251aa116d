/*
 * Checks how answers to open-ended questions are kept, sent, restored after a reload and
 * evaluated. The tests run the real service with its real helpers and replace only the HTTP
 * service, the mapper and, for the terminal, the shell service. Most of them call setup, write
 * answers, wait for postGuesses and then look at both the HTTP calls and the service's signals.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of, throwError } from 'rxjs';
import type { OpenEndedQuestionContent } from '../../../model/tasks/open-ended-question-content';
import { CoreHttpService } from '../../platform/http/core-http.service';
import { DesktopShellService } from '../../platform/terminal/desktop-shell.service';
import { ModelMapperService } from '../mappers/model-mapper.service';
import { OpenEndedQuestionAnswerService } from './open-ended-question-answer.service';

describe('answers in own words', () => {
  // Questions a and b belong to content 7, c to content 8.
  const questions = ['a', 'b', 'c'].map((questionId, index) => ({ questionId, contentId: index < 2 ? 7 : 8 }));
  const task = (points: number, ...ids: string[]): OpenEndedQuestionContent => ({
    _openEndedQuestionTaskContentMarker: undefined,
    points,
    questions: ids.map((id) => ({ id })),
  });

  const setup = () => {
    // One stub serves both kinds of reading: a path that starts with 'contents' comes back as the
    // record itself, any other yields one graded-answer record whose points are still null.
    const http = {
      postData: vi.fn((_path: string, _body: unknown) => of<unknown>(null)),
      patchData: vi.fn((_path: string, _body: unknown) => of('done')),
      get: vi.fn((path: string) => of<unknown>(path.startsWith('contents') ? path : [{ data: { id: 1, questionId: 'a', points: null } }])),
    };
    const mapper = { fromCompositionContentResponse: (record: unknown) => record };
    TestBed.configureTestingModule({
      providers: [
        { provide: CoreHttpService, useValue: http },
        { provide: ModelMapperService, useValue: mapper },
      ],
    });
    return { http, service: TestBed.inject(OpenEndedQuestionAnswerService) };
  };

  it('go out once, together with the questions that nobody touched', async () => {
    const { http, service } = setup();
    // The second text for a replaces the first; b is never set, and c holds only blanks.
    service.setAnswer('a', ' Fuß');
    service.setAnswer('a', ' Fußball ');
    service.setAnswer('c', '  ');
    const post = () => firstValueFrom(service.postGuesses(questions, 5));

    // Only the first request fails; later ones fall back to the stub's normal answer.
    http.postData.mockReturnValueOnce(throwError(() => new Error('refused')));
    await expect(post()).rejects.toThrow('refused');
    // Answers are marked as posted only after success, so the next call finds them still open.
    expect(service.answers().some(({ posted }) => posted)).toBe(false);

    await post();
    await post();
    // The refused call and its repetition make two; the third call finds nothing open for protocol
    // 5.
    expect(http.postData).toHaveBeenCalledTimes(2);
    // Texts are trimmed on sending, so the blanks of c and the missing answer of b both go out as
    // empty text.
    const sent = questions.map(({ questionId, contentId }, index) => ({
      questionGuid: questionId,
      panelLogId: 5,
      contentId,
      text: ['Fußball', '', ''][index],
    }));
    expect(http.postData).toHaveBeenLastCalledWith('open-ended-question/guesses/multiple', sent);
    expect(service.answers().every(({ posted }) => posted)).toBe(true);
    // The null points of the record turn into undefined.
    expect(service.postedAnswers()).toEqual([{ id: 1, questionId: 'a', points: undefined }]);
    // Only the task to which nothing was answered needs no teacher.
    expect(service.getEvaluatedPoints([task(4, 'a', 'b'), task(3, 'c')])).toBe(3);
  });

  it('stand there as sent after a reload, and go out again only with another protocol', async () => {
    const { service } = setup();
    service.setAnswer('a', 'Fußball');
    await firstValueFrom(service.postGuesses(questions, 5));

    // A fresh injector gives a new service with no answers in its signal, so what it shows later
    // can only come from the reload memory.
    TestBed.resetTestingModule();
    // The navigation type makes the start look like a reload, which is when kept answers are to be
    // taken up again.
    vi.spyOn(performance, 'getEntriesByType').mockReturnValue([{ type: 'reload' } as PerformanceNavigationTiming]);
    const later = setup();
    later.service.reset();
    expect(later.service.answers().find(({ questionId }) => questionId === 'a')).toMatchObject({ answer: 'Fußball', posted: true });
    await firstValueFrom(later.service.postGuesses(questions, 5));
    expect(later.http.postData).not.toHaveBeenCalled();
    // The entries are posted, but for protocol 5, so for 6 they count as open.
    await firstValueFrom(later.service.postGuesses(questions, 6));
    expect(later.http.postData).toHaveBeenCalledTimes(1);
  });

  it('show at a terminal without those of all other visitors, and nothing waits for a teacher that is empty', async () => {
    // Providers of several calls add up, so this one stays in force when setup configures the
    // module again.
    TestBed.configureTestingModule({ providers: [{ provide: DesktopShellService, useValue: { isDesktopShell: true } }] });
    const { http, service } = setup();
    service.setAnswer('a', 'Fußball');
    await firstValueFrom(service.postGuesses(questions, 5));
    // The list is built from the local answers: a text waits for a grade, while empty ones have 0
    // points at once.
    expect(service.postedAnswers().map(({ text, points }) => [text, points])).toEqual([
      ['Fußball', undefined],
      ['', 0],
      ['', 0],
    ]);
    expect(http.get).not.toHaveBeenCalled();
  });

  it('stay here without a protocol', async () => {
    const { http, service } = setup();
    // A negative protocol id and an empty list of questions each end the call before any request,
    // reading included.
    await firstValueFrom(service.postGuesses(questions, -1));
    await firstValueFrom(service.postGuesses([], 5));
    expect([http.postData.mock.calls, http.get.mock.calls]).toEqual([[], []]);
  });

  it('are evaluated one after the other, until one is refused', async () => {
    const { http, service } = setup();
    http.patchData.mockReturnValueOnce(of('done')).mockReturnValueOnce(throwError(() => new Error('refused')));
    await expect(firstValueFrom(service.evaluateMultiple([1, 2, 3].map((id) => ({ id, points: 2 }))))).rejects.toThrow('refused');
    // The refusal of 2 ends the sequence, so 3 is never requested.
    expect(http.patchData.mock.calls).toEqual([
      ['open-ended-question/evaluate/1', { points: 2 }],
      ['open-ended-question/evaluate/2', { points: 2 }],
    ]);
  });

  it('lead to their contents, each of which is fetched once', async () => {
    const { service } = setup();
    // Content 8 is named twice but fetched once, and the order of first mention, 8 before 7, is
    // kept.
    const answers = [8, 7, 8].map((contentReferenceId, id) => ({ id, questionId: `${id}`, contentReferenceId, panelLogId: 5, text: '' }));
    expect(await firstValueFrom(service.getContentsForAnswers(answers))).toEqual(['contents/8', 'contents/7']);
  });
});
