/*
 * Builds one complete learning path in the store. The lessons become tiles on a new board, their
 * stored panels become the units of the path, and the path gets a category, a face and a
 * certificate action before it is allocated to a participant on the board "Arbeit". The order
 * matters, since later steps use ids that earlier ones gave back; "Arbeit" itself must already
 * exist.
 */
import type { LearningPathRequest } from '../../app/model/mappers/records/learning-path.record';
import type { QuestionContentRecord } from '../../app/model/mappers/records/media.record';
import { Boards, knownGrids } from '../boards/boards';
import { createdBy } from '../boards/history';
import { LearningPaths } from '../learning/learning-paths';
import type { Store } from '../store/store';
import { personId } from './people';
import { certificateTemplateId } from './protocols';
import { pictured, said, written } from './pages';
import { BoardFiller, leads, maker, shows, type Tile, tileAt } from './tiles';

/** The learning contents: each is a unit of the example path, in this order. */
const lessons: Tile[] = [
  shows(
    'Tisch decken',
    'fork-and-knife-with-plate',
    { picture: 'fork-and-knife', text: 'Messer und Gabel liegen neben dem Teller.' },
    { picture: 'teacup-without-handle', text: 'Die Tasse steht über dem Teller.' },
  ),
  shows(
    'Tee kochen',
    'teapot',
    { picture: 'droplet', text: 'Zuerst kocht das Wasser.' },
    { picture: 'teapot', text: 'Dann kommt es mit dem Teebeutel in die Kanne.' },
    { picture: 'teacup-without-handle', text: 'Nach fünf Minuten ist der Tee fertig.' },
  ),
  shows('Abwaschen', 'soap', { picture: 'sparkles', text: 'Nach dem Essen wird alles wieder sauber.' }),
];

/** A path through the learning contents, with a certificate at its end; it lies on the board "Arbeit" for one participant. */
export function fillLearningPaths(store: Store): void {
  const boards = new Boards(store);
  const learningPaths = new LearningPaths(store);
  const breakfast: Tile = { ...leads('Frühstück', 'teapot', { tiles: lessons }), place: [0, 2] };
  const [breakfastId = 0] = new BoardFiller(store).fill(knownGrids.learning, [breakfast]);
  // Units refer to panel ids, which are known only once the filler has stored the tiles. So the
  // panels are read back from the new board, and each one found there becomes a unit.
  const units = boards.panels.where('parentGridId', boards.panels.get(breakfastId)?.navigationGridId ?? 0);

  const { id: categoryId } = learningPaths.categories.put({ id: 1, name: 'Küche', description: '', parentCategoryId: null });
  const name = 'Frühstück machen';
  const face: QuestionContentRecord = {
    pictureContent: pictured(store, 'cooking'),
    textContent: written(name, 'Bottom'),
    audioContent: said(store, name),
    style: { mainContentPosition: 'center', textContentPosition: 'bottom-middle' },
  };
  const { id: displayPanelContentId } = store.records<QuestionContentRecord & { id: number }>('simple contents').put({ ...face, id: 1 });

  const meta = createdBy(maker);
  // The fields after the spread win over what fromRequest made, so the path has the fixed id 1 and
  // points to the face stored above.
  const path = learningPaths.paths.put({
    ...learningPaths.fromRequest({
      name,
      description: 'Vom Decken bis zum Abwasch',
      categories: [categoryId],
      units: units.map((panel, index) => unit(panel, index, index === units.length - 1)),
      actions: [
        {
          id: certificateId,
          type: 'create-certificate',
          position: { x: 1450, y: 350 },
          certificateData: { templateId: certificateTemplateId, units: units.map((_, index) => newId(index)), mailAdresses: ['%teacher%'] },
        },
      ],
      completion,
    }),
    id: 1,
    displayPanelContentId,
    meta: { ...meta, completion },
    isDeleted: false,
  });

  const gridId = tileAt(boards, 'Arbeit').navigationGridId ?? 0;
  learningPaths.allocations.put({ id: 1, gridId, row: 2, column: 3, studentGuid: personId(101), learningPathId: path.id, meta });
}

/**
 * The three units stand at x = 100, 550 and 1000, so the certificate at 1450 and this end point at
 * 1550 lie to their right. A fourth lesson would land at 1450 as well, straight above the
 * certificate.
 */
const completion = { x: 1550, y: 200 };
const certificateId = -1;
/**
 * Places 0, 1 and 2 give -1, -2 and -3, so a unit can name its successor before anything is
 * stored. Unlock targets begin at -2, because no event unlocks the first unit.
 */
const newId = (place: number) => -1 - place;

/** Each unit opens the next one, and the last one completes the path, once all its pages were seen. */
function unit({ id, name }: { id: number; name: string }, index: number, isLast: boolean): LearningPathRequest['units'][number] {
  const conditions: LearningPathRequest['units'][number]['events'][number]['conditions'] = [
    { conditionType: 'view', comparator: 'gte', percentage: 100 },
  ];
  // With three lessons, the first two hold one unlock event each. The third holds two events
  // instead: one triggers the certificate, the other completes the path.
  return {
    id: newId(index),
    name,
    referenceId: String(id),
    referenceType: 'panel',
    displayMeta: { x: 100 + 450 * index, y: 200 },
    events: isLast
      ? [
          { eventType: 'trigger-action', targetId: certificateId, conditions },
          { eventType: 'completion', conditions },
        ]
      : [{ eventType: 'unit-unlock', targetId: newId(index + 1), conditions }],
  };
}
