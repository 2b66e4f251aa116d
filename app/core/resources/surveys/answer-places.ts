import type { Survey, SurveyQuestion } from '../../../model/surveys/survey';
import type { SurveyAnswerRequest } from './survey-answer.service';

/** A question as somebody has seen it: its id and those of its options, in their places. */
export interface AskedQuestion {
  id: number;
  options: readonly number[];
}

export function asAsked(questions: readonly SurveyQuestion[]): AskedQuestion[] {
  return questions.map(({ id, answerOptions }) => ({ id, options: answerOptions.map((option) => option.id) }));
}

/**
 * Answers name questions and options by their places. While somebody was answering, staff may have changed the survey: then
 * his answers move along, and those to what has gone are left out.
 */
export function inPresentPlaces(
  request: SurveyAnswerRequest,
  asked: readonly AskedQuestion[],
  { questions }: Pick<Survey, 'questions'>,
): SurveyAnswerRequest {
  const present = asAsked(questions);
  const questionNow = placeNow(idsOf(asked), idsOf(present));
  const moved: SurveyAnswerRequest = { ...request, answers: {}, textAnswers: {} };
  for (const [place, chosen] of Object.entries(request.answers)) {
    const now = questionNow(Number(place));
    if (now < 0) continue;
    const optionNow = placeNow(asked[Number(place)]?.options, present[now]?.options);
    const texts = request.textAnswers[Number(place)] ?? [];
    moved.answers[now] = chosen.map(optionNow).filter((option) => option >= 0);
    moved.textAnswers[now] = texts.map(({ text, index }) => ({ text, index: optionNow(index) })).filter(({ index }) => index >= 0);
  }
  return moved;
}

function idsOf(questions: readonly AskedQuestion[]): number[] {
  return questions.map(({ id }) => id);
}

/** Saving a survey may give new ids to all that is in it. Then everything stands where it was. */
function placeNow(before: readonly number[] = [], present: readonly number[] = []): (place: number) => number {
  const areKnown = before.some((id) => present.includes(id));
  return (place) => (areKnown ? present.indexOf(before[place]) : place);
}
