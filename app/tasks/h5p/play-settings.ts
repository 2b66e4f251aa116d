type Replacement = [found: string | RegExp, replacement: string];

const off = (name: string): Replacement => [`"${name}":true`, `"${name}":false`];

/**
 * What would get into the way of people who are led by the page's own buttons: questions whether they are sure, answers that
 * are checked too early, texts that are too short. Each takes the first place that is left, one for each kind of exercise that
 * has the setting.
 */
const replacements: readonly Replacement[] = [
  off('showSolutionsRequiresInput'), // fill in the blanks
  off('confirmCheckDialog'),
  off('confirmRetryDialog'),
  off('autoCheck'),
  off('showSolutionsRequiresInput'), // videos with questions
  [/"minimumLength":\s*\d+/, '"minimumLength":0'], // essays
  off('instantFeedback'), // drag the words
  off('disableBackwardsNavigation'), // question sets
  off('confirmRetryDialog'), // multiple choice
  off('confirmCheckDialog'),
  off('confirmRetryDialog'), // true or false
  off('confirmCheckDialog'),
];

/** @param jsonContent a content's settings as JSON */
export function withPlaySettings(jsonContent: string): string {
  return replacements.reduce((text, [found, replacement]) => text.replace(found, replacement), jsonContent);
}
