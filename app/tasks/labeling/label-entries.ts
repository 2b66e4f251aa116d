import type { LabelingGuessData } from '../../core/resources/tasks/guess-data';
import type { LabelingLabel, LabelingSuggestion, LabelingTaskContent } from '../../model/tasks/labeling-task-content';
import { isSameWord } from '../../model/texts/comparing';

/** A field and what stands in it. */
export interface LabelEntry {
  readonly label: LabelingLabel;
  /** Empty without a guess. */
  readonly guessedText: string;
  /** Empty until it is known. */
  readonly correctText: string;
  readonly correct: boolean;
  /** Place of the suggestion that the field holds, which nobody else can have meanwhile. */
  readonly suggestionIndex?: number;
}

/** The fields as the participant's record has them. */
export function readEntries({ labels, suggestions }: LabelingTaskContent, data: LabelingGuessData): LabelEntry[] {
  const entries = labels.map((label) => readEntry(label, data));
  suggestions.forEach(({ textContent: { text } }, suggestionIndex) => {
    const place = entries.findIndex((entry) => entry.suggestionIndex === undefined && entry.guessedText === text);
    if (place >= 0) entries[place] = { ...entries[place], suggestionIndex };
  });
  return entries;
}

/** What was right appears as it is stored, whatever letter case it was written in. */
function readEntry(label: LabelingLabel, { guessedLabelTexts, correctLabelTexts }: LabelingGuessData): LabelEntry {
  const guessedText = guessedLabelTexts.get(String(label.id)) ?? '';
  const accepted = correctLabelTexts?.get(String(label.id));
  if (!accepted?.[0]) return { label, guessedText, correctText: '', correct: false };
  const match = accepted.find((text) => isSameWord(text, guessedText));
  return { label, guessedText: match ?? guessedText, correctText: match ?? accepted[0], correct: match !== undefined };
}

/** A suggestion that the field held before is free again. */
export function assignSuggestion(entry: LabelEntry, suggestionIndex: number, suggestions: readonly LabelingSuggestion[]): LabelEntry {
  return { ...entry, suggestionIndex, guessedText: suggestions[suggestionIndex].textContent.text };
}

/** Whoever types a suggestion that is still free has taken it. */
export function applyText(
  entry: LabelEntry,
  guessedText: string,
  suggestions: readonly LabelingSuggestion[],
  entries: readonly LabelEntry[],
): LabelEntry {
  const isSame = (index: number) => suggestions[index].textContent.text === guessedText;
  const { suggestionIndex: held } = entry;
  if (held !== undefined && isSame(held)) return { ...entry, guessedText };
  const free = guessedText ? suggestions.findIndex((_, index) => isSame(index) && !isHeld(index, entries)) : -1;
  return { ...entry, guessedText, suggestionIndex: free >= 0 ? free : undefined };
}

export function isHeld(suggestionIndex: number, entries: readonly LabelEntry[]): boolean {
  return entries.some((entry) => entry.suggestionIndex === suggestionIndex);
}
