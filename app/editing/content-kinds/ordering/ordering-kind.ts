/*
 * Describes the ordering task to the editor and makes new tasks, which start with four entries
 * numbered 0 to 3.
 */
import type { OrderingEntryRequest, OrderingTaskContentRequest } from '../../../model/mappers/records/task.record';
import type { MainKind } from '../content-kind';
import { createTaskStyle, withoutThumbnail } from '../shared/task';
import { createText } from '../text/text-kind';

export function createOrderingTask(): OrderingTaskContentRequest {
  return {
    textContent: createText('Neue Frage'),
    style: createTaskStyle(),
    entriesToOrder: [0, 1, 2, 3].map(createOrderingEntry),
    points: 1,
  };
}

/**
 * Also handed straight to map, which passes the index as a second argument; an optional second
 * parameter added here would receive it.
 */
export function createOrderingEntry(orderNumber: number): OrderingEntryRequest {
  return { style: createTaskStyle(), orderNumber, isFixedAtStart: false };
}

export const orderingKind: MainKind<'OrderingTaskContent'> = {
  name: 'Sortieraufgabe',
  icon: 'swap_horiz',
  needsWholePage: true,
  // The place of an entry's files is its index in entriesToOrder, not its orderNumber.
  parts: (task) => ({ own: task, answers: task.entriesToOrder, categories: [] }),
  read: (request) => [request.orderingTaskContent],
  write: (request, { content }) => (request.orderingTaskContent = withoutThumbnail(content)),
};
