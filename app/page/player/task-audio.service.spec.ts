/*
 * Reads one task through the real service while a mock stands in for the audio, whose results
 * steer how far the reading gets.
 */
import { TestBed } from '@angular/core/testing';
import { AudioService } from '../../core/media/sound/audio.service';
import { MultipleChoiceAnswer, MultipleChoiceContent } from '../../model/tasks/multiple-choice-content';
import { TaskAudioService } from './task-audio.service';

describe('a task that is read out', () => {
  const sound = (file: string) => ({ file, volume: 1, startsAt: 0 });
  // The answer without a sound never enters the queue, so it is neither played nor announced.
  const answers = ['one', '', 'three'].map((file) => new MultipleChoiceAnswer(false, undefined, undefined, file ? sound(file) : undefined));
  const task = new MultipleChoiceContent(false, answers, 1, null, undefined, undefined, sound('question'));
  const playAudioContent = vi.fn();

  const read = async () => {
    // Forgets the calls of the reading before, but keeps the results that the test has lined up.
    playAudioContent.mockClear();
    const service = TestBed.inject(TaskAudioService);
    const announced: unknown[] = [];
    // Subscribed before the reading starts, because a Subject doesn't repeat what it has already
    // sent.
    const following = service.currentlyPlaying$.subscribe((item) => announced.push(item));
    await service.play(task);
    following.unsubscribe();
    return { played: playAudioContent.mock.calls.map(([{ file }]) => file), announced };
  };

  beforeEach(() => {
    vi.spyOn(console, 'error').mockReturnValue();
    TestBed.configureTestingModule({ providers: [{ provide: AudioService, useValue: { playAudioContent } }] });
  });

  it('says question and answers in turn, also when one of them is missing', async () => {
    // The results go by turn: the question ends, 'one' fails, 'three' ends. 'one' is announced all
    // the same, as that happens before it plays.
    playAudioContent.mockResolvedValueOnce('ended').mockRejectedValueOnce(new Error('404')).mockResolvedValueOnce('ended');
    expect(await read()).toEqual({ played: ['question', 'one', 'three'], announced: [task, answers[0], answers[2], undefined] });
  });

  it('falls silent when something else is played, and starts over the next time', async () => {
    // 'stopped' empties the queue during the question, so only the closing undefined follows.
    playAudioContent.mockResolvedValueOnce('stopped');
    expect(await read()).toEqual({ played: ['question'], announced: [task, undefined] });
    playAudioContent.mockResolvedValue('ended');
    expect((await read()).played).toEqual(['question', 'one', 'three']);
  });
});
