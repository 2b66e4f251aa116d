import { surveyIds } from '../surveys';
import { type Tile, leads, shows } from '../tiles';

const survey = (name: string, picture: string, surveyId: number): Tile =>
  shows(name, picture, { content: () => ({ surveyContent: { surveyId, name } }) }, { picture: 'party-popper', text: 'Danke!' });

/** Pages that ask something. */
export const tasks = leads('Aufgaben', 'puzzle-piece', {
  columns: 4,
  tiles: [survey('Wie war dein Tag?', 'speech-balloon', surveyIds.day), survey('Was essen wir am Freitag?', 'pizza', surveyIds.meal)],
});
