/*
 * Converts a link to a survey from its record to the model and back. A missing name becomes an
 * empty text.
 */
import { SurveyReference } from '../contents/survey-reference';
import { type Incomplete, given } from './reading';
import type { SurveyReferenceRecord } from './records/media.record';

export function fromSurveyReferenceDto(record: Incomplete<SurveyReferenceRecord>): SurveyReference {
  return new SurveyReference(given(record.surveyId, 0, 'id of a linked survey'), record.name ?? '');
}

export function toSurveyReferenceRequest({ surveyId, name }: SurveyReference): SurveyReferenceRecord {
  return { surveyId, name };
}
