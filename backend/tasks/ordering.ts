import type { OrderingTaskContentRecord } from '../../app/model/mappers/records/task.record';
import type { Answer, TaskRule } from './task-rule';
import { rightOrder } from '../../app/model/tasks/right-order';

interface Order extends Answer {
  /** Ids of the entries; an empty text for a place that was left free. */
  order: (number | '')[];
}

export const orderingRule: TaskRule<OrderingTaskContentRecord, Order, 'orderingTaskGuesses'> = {
  path: 'ordering-task',
  fields: { order: 'array' },
  list: 'orderingTaskGuesses',
  taskIn: ({ orderingTaskContent }) => orderingTaskContent,
  toGuess: ({ order }) => ({ answers: order }),
  solution: ({ entriesToOrder }, { order }) => rightOrder(entriesToOrder, order).map(({ id }) => id),
  attainablePoints: ({ points, entriesToOrder }) => points * entriesToOrder.filter(({ isFixedAtStart }) => !isFixedAtStart).length,
  gainedPoints: ({ points, entriesToOrder }, { answers }) =>
    points * rightOrder(entriesToOrder, answers).filter(({ id, isFixedAtStart }, place) => !isFixedAtStart && id === answers[place]).length,
};
