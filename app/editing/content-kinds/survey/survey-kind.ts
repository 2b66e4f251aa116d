/*
 * Describes the survey to the editor; writing hands over the edited object itself, not a copy.
 */
import type { MainKind } from '../content-kind';

export const surveyKind: MainKind<'SurveyContent'> = {
  name: 'Umfrage',
  icon: 'poll',
  needsWholePage: true,
  becomeCopy: async (survey) => {
    survey.name += ' Kopie';
  },
  read: (request) => [request.surveyContent],
  write: (request, { content }) => (request.surveyContent = content),
};
