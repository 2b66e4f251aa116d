/*
 * Runs the H5P service in a test backend and asks it as three people with different rights. It
 * covers the files for playing, the refusal of unknown libraries and who may read or write a saved
 * state.
 */
import { expect, it } from 'vitest';
import type { H5pPlayModel } from '../../app/core/resources/tasks/h5p-play-model';
import { logIn } from '../testing/person';
import { startTestBackend } from '../testing/test-backend';

const backend = await startTestBackend();

it("the H5P service brings what an exercise needs, and keeps one's answers from others", async () => {
  const [oskar, jonas, anna] = await Promise.all(['Oskar Lindner', 'Jonas Frey', 'Anna Berg'].map((name) => logIn(backend, name)));

  const { scripts, styles } = (await oskar.ask('GET', 'h5p/seasons/play')).body as H5pPlayModel;
  const files = await Promise.all([...scripts, ...styles].map((path) => fetch(`${backend.address}/h5p/${path}`)));
  // Comparing whole lists shows in a failure which file is missing.
  expect(files.map(({ status }) => status)).toEqual(files.map(() => 200));
  expect((await fetch(`${backend.address}/h5p/seasons/play`)).status).toBe(401);
  expect((await jonas.ask('GET', 'h5p/seasons/edit')).status).toBe(403);

  // `alert` is a function that each window has, but no library. It is tried as the exercise itself
  // and as a question within a set.
  const foreign = { library: 'alert 1.0', params: {} };
  const draft = (library: string, params: object) => ({ library, params: { metadata: { title: 'Neu' }, params } });
  for (const [body, status] of [
    [draft('Dadez.Choice 1.0', {}), 200],
    [draft(foreign.library, {}), 400],
    [draft('Dadez.QuestionSet 1.0', { questions: [foreign] }), 400],
  ] as const)
    expect((await anna.ask('POST', 'h5p/', body)).status).toBe(status);

  // Saved under the exercise `milk`, but read below under `run`, the `taskId` that is sent along.
  const state = { state: '{"chosen":[1]}', taskId: 'run' };
  const path = 'h5p/contentUserData/run/data/service';
  await oskar.ask('POST', 'h5p/contentUserData/milk/data/service', state);
  expect((await jonas.ask('POST', 'h5p/contentUserData/milk/data/service', state)).status).toBe(403);
  expect((await jonas.ask('GET', path)).status).toBe(403);
  for (const person of [oskar, anna]) expect((await person.ask('GET', path)).body).toEqual([state]);
});
