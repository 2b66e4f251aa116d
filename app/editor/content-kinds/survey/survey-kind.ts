/*
 * Writes a survey into its single request field, replacing any before.
 */
import type { MainKind } from '../content-kind';

export const surveyKind: MainKind<'SurveyContent'> = {
  name: 'Umfrage',
  icon: 'poll',
  write: (request, { content }) => (request.surveyContent = content),
};
