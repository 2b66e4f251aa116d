/*
 * Builds labeling tasks, their labels and their suggestions, and links the task to its single
 * field in the page's request. The correct texts are tidied only on their way into the request.
 */
import type { LabelRequest, LabelSuggestionRecord, LabelingTaskContentRequest } from '../../../model/mappers/records/task.record';
import { locationOf } from '../shared/new-box';
import type { MainKind } from '../content-kind';
import { createTaskStyle, withoutThumbnail } from '../shared/task';
import { createText } from '../text/text-kind';

export function createLabelingTask(): LabelingTaskContentRequest {
  return {
    points: 1,
    labels: [],
    suggestions: [],
    style: createTaskStyle('top-middle'),
    textContent: createText('Beschrifte die Gegenstände'),
  };
}

export function createLabel(): LabelRequest {
  return { correctTexts: ['Neue Beschriftung'], location: locationOf(50, 10), arrows: [] };
}

export function createSuggestion(text = 'Neuer Vorschlag'): LabelSuggestionRecord {
  return { textContent: createText(text) };
}

export const labelingKind: MainKind<'LabelingTaskContent'> = {
  name: 'Beschriftungsaufgabe',
  icon: 'label',
  needsWholePage: true,
  // Suggestions take the place of answers here; labels are not among the parts.
  parts: (task) => ({ own: task, answers: task.suggestions, categories: [] }),
  read: (request) => [request.labelingTaskContent],
  // 'Tür ' becomes 'Tür', and a "u" with a separate diaeresis becomes the single character 'ü'.
  // Otherwise texts that look alike would not be equal when compared.
  write: (request, { content }) => {
    // Tablets put a blank behind each word, and texts from documents may hold an "ä" in two pieces.
    const labels = content.labels.map((label) => ({
      ...label,
      correctTexts: label.correctTexts.map((text) => text.normalize('NFC').trim()),
    }));
    // `labels` has to follow the spread to replace the untidied ones. The labels in the editor
    // keep their texts, as `map` has made new objects.
    request.labelingTaskContent = { ...withoutThumbnail(content), labels };
  },
};
