import { TranscriptionPlaceholders } from '../transcription';

const placeholders = TranscriptionPlaceholders.map(({ value }) => value);
const names = placeholders.map((placeholder) => placeholder.slice(1, -1));

export interface MarkedText {
  text: string;
  mark?: 'valid' | 'invalid';
}

/** Parts of a text: the placeholders in it, and braces that mean nothing. Braces with a name and more in them may yet become one. */
export function markPlaceholders(template: string): MarkedText[] {
  return template
    .split(/(\{[^{}]*\})/)
    .filter(Boolean)
    .map((text) => {
      if (placeholders.includes(text)) return { text, mark: 'valid' };
      const isInvalid = /^\{.*\}$/s.test(text) && !names.some((name) => text.includes(name));
      return isInvalid ? { text, mark: 'invalid' } : { text };
    });
}

/** What is missing of the placeholder that somebody has begun to write at the end of a text. */
export function completionOf(template: string): string {
  const start = template.lastIndexOf('{');
  const begun = template.slice(start + 1);
  if (start < 0 || !begun) return '';
  const name = names.filter((each) => each.startsWith(begun)).at(-1);
  return name ? `${name.slice(begun.length)}}` : '';
}
