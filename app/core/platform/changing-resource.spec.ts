/*
 * Reloads a list twice before the first reload is answered, and checks that the overtaken answer
 * is never shown.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { changingResource } from './changing-resource';

it('a change that is made while the list is on its way is shown', async () => {
  const answers: Subject<string>[] = [];
  const stream = () => {
    const answer = new Subject<string>();
    answers.push(answer);
    return answer;
  };
  const list = TestBed.runInInjectionContext(() => changingResource({ stream }));
  const asked = (times: number) => vi.waitFor(() => (TestBed.tick(), expect(answers).toHaveLength(times)));
  const shown = (text: string) => vi.waitFor(() => (TestBed.tick(), expect([list.value(), list.isLoading()]).toEqual([text, false])));
  await asked(1);
  answers[0]?.next('Anna, Bela, Carla');
  await shown('Anna, Bela, Carla');

  list.reload(); // Anna has gone
  await asked(2);
  // The resource is still loading, so its own reload refuses; the stream is switched to a third
  // request instead.
  list.reload(); // and Bela
  await asked(3);
  // Nobody listens to this one any more.
  answers[1]?.next('Bela, Carla');
  answers[2]?.next('Carla');
  await shown('Carla');
});
