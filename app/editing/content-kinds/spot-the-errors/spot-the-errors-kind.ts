/*
 * Describes the task of finding errors to the editor and makes new tasks and errors. A task starts
 * without errors; each error is a boxed sound, and its index in errors is the place of its files.
 */
import type { BoxedAudioContentRecord } from '../../../model/mappers/records/boxed-content.record';
import type { SpotTheErrorsTaskContentRequest } from '../../../model/mappers/records/task.record';
import { locationOf, playOrder } from '../shared/new-box';
import type { MainKind } from '../content-kind';
import { createTaskStyle, withoutThumbnail } from '../shared/task';
import { createText } from '../text/text-kind';

export function createSpotTheErrorsTask(): SpotTheErrorsTaskContentRequest {
  return { points: 1, errors: [], style: createTaskStyle('top-middle'), textContent: createText('Finde die Fehler') };
}

/**
 * The box starts at 30, 30 and is 50 wide and high, so it ends at 80 percent both ways. The
 * defaults of playOrder let it play without waiting and not together with the previous one.
 */
export function createError(): BoxedAudioContentRecord {
  return {
    order: -1,
    location: locationOf(50, 50),
    audioContent: { file: '', startsAt: 0, volume: 1 },
    style: null,
    ...playOrder(),
  };
}

export const spotTheErrorsKind: MainKind<'SpotTheErrorsTaskContent'> = {
  name: 'Finde die Fehler',
  icon: 'universal_local',
  needsWholePage: true,
  parts: (task) => ({ own: task, answers: task.errors, categories: [] }),
  read: (request) => [request.spotTheErrorsTaskContent],
  write: (request, { content }) => (request.spotTheErrorsTaskContent = withoutThumbnail(content)),
};
