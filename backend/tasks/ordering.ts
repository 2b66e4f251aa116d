/*
 * Judges an order place by place: the entries sorted by orderNumber are the solution, and a place
 * counts when the answer names the same id there.
 */
import type { OrderingTaskContentRecord } from '../../app/model/mappers/records/task.record';
import type { Answer, TaskRule } from './task-rule';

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
  solution: (task) => inOrder(task).map(({ id }) => id),
  attainablePoints: ({ points, entriesToOrder }) => points * entriesToOrder.filter(({ isFixedAtStart }) => !isFixedAtStart).length,
  // Fixed entries bring nothing but still take up their places, so the answer must list them too.
  gainedPoints: (task, { answers }) =>
    task.points * inOrder(task).filter(({ id, isFixedAtStart }, place) => !isFixedAtStart && id === answers[place]).length,
};

function inOrder({ entriesToOrder }: OrderingTaskContentRecord) {
  // Sorts a copy, since sort would rearrange the task's own list.
  return [...entriesToOrder].sort((first, second) => first.orderNumber - second.orderNumber);
}
